export * from "../src/shared/sentence.ts";
