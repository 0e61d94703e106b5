/** Plays a ringtone until what it returns is called. Browsers that forbid autoplay begin with the next touch. */
export function ring(address: string): () => void {
  const sound = new Audio(address);
  sound.loop = true;
  let isOver = false;
  const start = () => {
    sound.play().catch(() => isOver || addEventListener("pointerup", start, { once: true }));
  };
  start();
  return () => {
    isOver = true;
    removeEventListener("pointerup", start);
    sound.pause();
  };
}
