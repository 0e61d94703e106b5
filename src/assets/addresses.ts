/*
 * Importing this gives asset() the addresses of the bundled svg, mp3 and json files.
 */
import { knowAddresses } from ".";

knowAddresses(import.meta.glob<string>("./**/*.{svg,mp3,json}", { eager: true, query: "?url&no-inline", import: "default" }));
