/** Two-way binding of a field: `<TextLine value={logic.name} onChange={setter(logic, "name")} />`. */
export const setter =
  <T, K extends keyof T>(owner: T, field: K) =>
  (value: T[K]): void => {
    owner[field] = value;
  };
