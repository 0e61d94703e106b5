export type MediaSource = "camera" | "album";

/** One picture that the user takes or picks; null when they go back without one. */
export const pickPhoto = async ({ from }: { from: MediaSource }): Promise<File | null> =>
  (await choose(from === "camera" ? { accept: "image/*", ...CAMERA } : { accept: PICTURES }))[0] ?? null;

/** Any number of pictures from the album, in the order in which the user picked them. */
export const pickPhotos = (): Promise<File[]> => choose({ accept: PICTURES, multiple: "" });

export const pickVideo = async ({ from }: { from: MediaSource }): Promise<File | null> =>
  (await choose({ accept: "video/*", ...(from === "camera" && CAMERA) }))[0] ?? null;

/** A document of the given kinds: ".pdf,.docx". */
export const pickFile = async (accept: string): Promise<File | null> => (await choose({ accept }))[0] ?? null;

/** What every browser can show: an iPhone converts its own format when that is not on the list. */
const PICTURES = "image/jpeg,image/png,image/gif,image/webp";

/** A phone opens its camera at once; a computer offers its files. */
const CAMERA = { capture: "environment" };

/** Nothing may wait between the user's tap and this: a browser opens its chooser for a tap alone. */
function choose(wish: { accept: string; capture?: string; multiple?: string }): Promise<File[]> {
  return new Promise((resolve) => {
    const input = document.createElement("input");
    for (const [name, value] of Object.entries({ type: "file", ...wish })) input.setAttribute(name, value);
    const ending = new AbortController();
    const answer = () => {
      ending.abort();
      resolve([...(input.files ?? [])]);
    };
    input.addEventListener("change", answer);
    input.addEventListener("cancel", answer);
    // Not every browser says that the user went back: their next tap does.
    addEventListener("click", answer, { capture: true, signal: ending.signal });
    try {
      input.showPicker(); // unlike a click, it says when nothing opens
    } catch {
      answer();
    }
  });
}
