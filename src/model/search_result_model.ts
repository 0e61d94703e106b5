/** A search hit, its text split around what was searched for. */
export class SearchResultModel<T> {
  private constructor(
    readonly before: string,
    readonly matched: string,
    readonly after: string,
    readonly item: T,
  ) {}

  /** The letters' case does not matter. Without a match nothing is marked. */
  static from<T>(item: T, keyword: string, text: string): SearchResultModel<T> {
    const start = text.toLowerCase().indexOf(keyword.toLowerCase());
    if (start < 0) return new SearchResultModel(text, "", "", item);
    const end = start + keyword.length;
    return new SearchResultModel(text.slice(0, start), text.slice(start, end), text.slice(end), item);
  }
}
