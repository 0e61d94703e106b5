import { getRequestListener } from "@hono/node-server";
import type { Connect, Plugin } from "vite";
import { createBackend } from "./app.ts";

const SERVED = /^\/(vl-api|storage|static|desk)(\/|\?|$)/;

/** Serves the local back end on the app's own port. */
export function localBackend(): Plugin {
  const serve = (middlewares: Connect.Server) => {
    const backend = createBackend();
    const listener = getRequestListener((request) => backend.fetch(request));
    middlewares.use((request, response, next) => {
      if (SERVED.test(request.url ?? "")) void listener(request, response);
      else next();
    });
  };
  return {
    name: "local-backend",
    configureServer: (server) => serve(server.middlewares),
    configurePreviewServer: (server) => serve(server.middlewares),
  };
}
