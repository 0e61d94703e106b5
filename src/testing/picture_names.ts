import { knowAddresses } from "@/assets";

/** Where nothing is drawn, a picture's name will do for its address: each test file then loads 190 modules less. */
const names = Object.keys(import.meta.glob("../assets/**/*.{svg,mp3,json}")).map((path) =>
  path.replace("../assets", "."),
);
knowAddresses(Object.fromEntries(names.map((name) => [name, name])));
