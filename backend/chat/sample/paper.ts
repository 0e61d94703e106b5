/** A page of text as a PDF, in the Chinese type that every reader brings along. */
export function paper(lines: readonly string[]): Uint8Array<ArrayBuffer> {
  // The font's encoding takes two bytes a letter, so each UTF-16 unit becomes four hex digits: "中"
  // gives 4e2d. Written as hex, brackets and backslashes need no escaping.
  const hex = (text: string) => [...Array(text.length).keys()].map((at) => hex4(text.charCodeAt(at))).join("");
  const text = lines.map((line, nth) => `/F ${nth === 0 ? 20 : 12} Tf <${hex(line)}> Tj T*`).join("\n");
  const stream = `BT 60 770 Td 26 TL\n${text}\nET`;
  const objects = [
    "<</Type/Catalog/Pages 2 0 R>>",
    "<</Type/Pages/Kids[3 0 R]/Count 1>>",
    "<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F 5 0 R>>>>>>",
    `<</Length ${stream.length}>>stream\n${stream}\nendstream`,
    "<</Type/Font/Subtype/Type0/BaseFont/STSong-Light/Encoding/UniGB-UCS2-H/DescendantFonts[6 0 R]>>",
    "<</Type/Font/Subtype/CIDFontType0/BaseFont/STSong-Light/CIDSystemInfo<</Registry(Adobe)/Ordering(GB1)/Supplement 4>>/FontDescriptor 7 0 R/DW 1000/W[1 95 500]>>",
    "<</Type/FontDescriptor/FontName/STSong-Light/Flags 6/FontBBox[-25 -254 1000 880]/ItalicAngle 0/Ascent 880/Descent -120/CapHeight 880/StemV 93>>",
  ];
  // Only ASCII goes into this string, so its length is also the offset in bytes that the table
  // below needs. A raw Chinese letter would shift all places after it.
  let file = "%PDF-1.4\n";
  const places = objects.map((object, nth) => {
    // Taken before the object is added. The first stands at 9, just behind the header, and is
    // written as 0000000009.
    const place = file.length;
    file += `${nth + 1} 0 obj\n${object}\nendobj\n`;
    return `${String(place).padStart(10, "0")} 00000 n \n`;
  });
  const table = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${places.join("")}`;
  // The table follows the objects directly, so file.length is where xref begins.
  const end = `trailer<</Size ${objects.length + 1}/Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF`;
  return new TextEncoder().encode(file + table + end);
}

const hex4 = (code: number) => code.toString(16).padStart(4, "0");
