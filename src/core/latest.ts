/** For suggestions, searches, filters and map moves: only the newest request's reply is used. */
export class Latest {
  private turn = 0;

  /** The reply, or undefined when a newer request (or `drop`) has overtaken it. */
  async of<T extends object>(reply: Promise<T>): Promise<T | undefined> {
    const turn = ++this.turn;
    try {
      const value = await reply;
      return turn === this.turn ? value : undefined;
    } catch (error) {
      if (turn === this.turn) throw error;
      return undefined;
    }
  }

  drop() {
    this.turn++;
  }
}
