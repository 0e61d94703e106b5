import { navigator } from "./navigator";

const give = (files: FileList) => navigator.top?.each((logic) => logic.onFiles?.([...files]));

/** Files that are dropped or pasted go to the layer on top, and never open in the app's place; nor does a link that is dropped. */
export function takeFiles() {
  const keepOut = (event: DragEvent) => {
    const { target, dataTransfer } = event;
    const isText = !dataTransfer?.types.includes("Files");
    if (!isText || !(target instanceof Element && target.matches(":read-write"))) event.preventDefault();
  };
  addEventListener("dragover", keepOut);
  addEventListener("drop", (event) => {
    keepOut(event);
    const { target, dataTransfer } = event;
    // Beside the phone, which a wide window shows in its middle, lies nothing.
    if (dataTransfer?.files.length && document.getElementById("phone")?.contains(target as Node))
      give(dataTransfer.files);
  });
  addEventListener("paste", ({ clipboardData }) => {
    // Word and Excel add a picture of the text that was copied.
    if (clipboardData?.files.length && !clipboardData.types.includes("text/plain")) give(clipboardData.files);
  });
}
