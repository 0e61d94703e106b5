/** Every picture as an address that holds the picture itself. */
export const drawings = import.meta.glob<string>(["./**/*.svg", "!./images/launch.svg"], {
  eager: true,
  query: "?inline",
  import: "default",
});
