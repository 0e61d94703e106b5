import "@/assets/addresses";
import "@/index.css";
import type { ComponentType } from "react";
import { binding } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";

interface Samples {
  title: string;
  default: ComponentType;
}

/** Each family of widgets keeps its samples beside it, in "….samples.tsx"; so does a page that has parts of its own. */
const families = import.meta.glob<Samples>(["../../widgets/**/*.samples.tsx", "../**/*.samples.tsx"], { eager: true });

/** For whoever builds a screen: every part of the kit in its states. Open the address with "#kit" in development. */
export const KitPage = () => (
  <Page title="组件" appBar={{ isBack: false }} isGrey>
    {Object.entries(families).map(([file, { title, default: View }]) => (
      <section key={file} className="mb-16 bg-white px-16 py-12">
        <h2 className="mb-12 text-16 font-semibold">{title}</h2>
        <View />
      </section>
    ))}
  </Page>
);

export const KitBinding = binding(KitPage);
