/** Sounds over and over, until what it returns is called. Where a browser wants a touch first, it begins with the next. */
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
