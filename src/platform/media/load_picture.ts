/** A picture that may be drawn into another one. */
export async function loadPicture(address: string): Promise<HTMLImageElement> {
  const picture = new Image();
  picture.crossOrigin = "anonymous"; // one that is only shown may not go into a file
  picture.src = address;
  await picture.decode();
  return picture;
}
