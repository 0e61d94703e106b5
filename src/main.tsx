import { configure } from "mobx";
import { createRoot } from "react-dom/client";
import { MyApp } from "./app";
import { fetchIcons } from "./assets";
import { Config } from "./common/config";
import "./index.css";

configure({ enforceActions: "never" });

const start = () => createRoot(document.getElementById("phone") as HTMLElement).render(<MyApp />);

void Config.init(start);
setTimeout(fetchIcons, 3000); // the first screen comes first
