/** In characters. Building one very long string is slow. */
const PIECE = 10_000;

const utf8 = new TextEncoder();

/** JSON in pieces: each entry of a list by itself. */
function partsOf(value: unknown): string[] {
  const comma = (nth: number) => (nth > 0 ? "," : "");
  if (Array.isArray(value))
    return ["[", ...value.map((one, nth) => `${comma(nth)}${JSON.stringify(one) ?? null}`), "]"];
  if (typeof value !== "object" || value === null) return [JSON.stringify(value)];
  const fields = Object.entries(value).filter(([, one]) => one !== undefined);
  const named = fields.flatMap(([name, one], nth) => [`${comma(nth)}${JSON.stringify(name)}:`, ...partsOf(one)]);
  return ["{", ...named, "}"];
}

function piecesOf(value: object): Uint8Array[] {
  const pieces: Uint8Array[] = [];
  let text = "";
  for (const part of partsOf(value)) {
    if (text.length > PIECE) {
      pieces.push(utf8.encode(text));
      text = "";
    }
    text += part;
  }
  return [...pieces, utf8.encode(text)];
}

/** The same as `Response.json`, for lists of any length. */
export function jsonResponse(value: object, status: number): Response {
  const pieces = piecesOf(value);
  const body = new ReadableStream({
    start(client) {
      for (const piece of pieces) client.enqueue(piece);
      client.close();
    },
  });
  const length = pieces.reduce((sum, piece) => sum + piece.length, 0);
  return new Response(body, { status, headers: { "Content-Type": "application/json", "Content-Length": `${length}` } });
}
