import { Env } from "./env";

export const EnvConfig = {
  current: new Env(),
  /** Every start begins with the built-in values, whatever the back end sent in an earlier run. */
  init() {
    EnvConfig.current = new Env();
  },
};
