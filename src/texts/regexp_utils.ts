export * as RegExpUtils from "@/shared/latin";
