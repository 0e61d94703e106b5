import { createHash } from "node:crypto";
import { secureHeaders } from "hono/secure-headers";

const hashOf = (script: string) => `'sha256-${createHash("sha256").update(script).digest("base64")}'`;

/**
 * What a browser is told of a page that has this script in its text: it runs no other but this server's own files, and only this
 * server's pages show it in a frame. A real stand-in whose script comes from elsewhere (WeChat's, say) adds that address to `scriptSrc`.
 * Pictures, maps, requests and pages in frames may come from anywhere, as hosted services do.
 */
export const pageHeaders = (script: string) =>
  secureHeaders({
    contentSecurityPolicy: {
      scriptSrc: ["'self'", hashOf(script)],
      baseUri: ["'none'"],
      frameAncestors: ["'self'"],
    },
    crossOriginOpenerPolicy: "same-origin-allow-popups", // a service's window may answer
    referrerPolicy: "strict-origin-when-cross-origin", // hosted maps ask who shows them
    strictTransportSecurity: false, // it would bind all servers of that name: the proxy's to say
  });
