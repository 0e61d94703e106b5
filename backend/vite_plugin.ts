import "./server/beijing.ts";
import type { Server } from "node:http";
import { type Plugin, resolveConfig } from "vite";
import { claimData, dataFolder } from "./server/data.ts";
import { isBackends, openSite, saveAtEnd } from "./server/site.ts";

/** Has the development server answer for the local back end too, on the app's own port. */
export function localBackend(): Plugin {
  const folder = dataFolder();
  return {
    name: "local-backend",
    apply: "serve",
    // The development server gives out any file of the project but these; one's own list replaces the usual one.
    async config() {
      const { server } = await resolveConfig({ configFile: false }, "serve");
      return { server: { fs: { deny: [...server.fs.deny, "**/.data/**", `${folder}/**`] } } };
    },
    async configureServer(server) {
      await claimData(folder);
      const { data, listener, takeWebSocket, deskPath } = openSite(folder, {
        sample: process.env.SAMPLE !== "none",
        standIns: !server.config.server.host,
      });
      server.middlewares.use((request, response, next) => {
        if (isBackends(request.url)) void listener(request, response);
        else next();
      });
      const web = server.httpServer as Server | null;
      web?.on("upgrade", takeWebSocket);
      web?.once("close", data.close);
      saveAtEnd(data);

      const { printUrls } = server;
      server.printUrls = () => {
        printUrls();
        const [address = ""] = server.resolvedUrls?.local ?? [];
        server.config.logger.info(`  ➜  Desk:    ${new URL(deskPath, address)}`);
      };
    },
  };
}
