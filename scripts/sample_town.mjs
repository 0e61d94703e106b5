/* Tests know the sample town and its back end: settings of one's own, such as another town's in .env.local, are blank for them. */
try {
  process.loadEnvFile(".env.local");
} catch {
  // There is none.
}
for (const name of Object.keys(process.env)) if (name.startsWith("VITE_")) process.env[name] = "";
