/** Lets so many milliseconds go by. */
export const pause = (time: number) => new Promise<void>((resolve) => setTimeout(resolve, time));
