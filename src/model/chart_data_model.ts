import { plainText } from "@/core/json";
import { anyText, decimal, type Kind, record } from "@/core/record";

/** A number that may come as a text with a percent sign. */
const figure: Kind<number> = {
  read(json) {
    const digits = plainText(json).replaceAll("%", "").trim();
    const value = Number(digits);
    if (!digits || Number.isNaN(value)) throw new TypeError("a figure was expected");
    return value;
  },
  write: (value) => value,
  blank: () => 0,
};

/** One point or bar of a chart. */
export class ChartDataModel extends record({ name: anyText, value: figure, num: decimal }) {}
