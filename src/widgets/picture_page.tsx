import type { ComponentProps } from "react";
import { asset } from "@/assets";
import { Page } from "./page";
import { SystemColor, SystemStateBar } from "./system_state_bar";
import { Words } from "./words";

interface PicturePageProps extends Omit<ComponentProps<typeof Page>, "background"> {
  /** As wide as the page, behind its app bar. */
  picture: string;
  headline: string;
  note?: string;
}

/** A page that begins white on a picture: app bar, headline, and what there is to know about it. */
export const PicturePage = ({ picture, headline, note, appBar, children, ...page }: PicturePageProps) => (
  <SystemStateBar color={SystemColor.white}>
    <Page
      background={`var(--color-ground) url("${asset(picture)}") top / 100% no-repeat`}
      appBar={{ titleColor: "white", backColor: "white", bgColor: "transparent", ...appBar }}
      {...page}
    >
      <h1 className="min-h-31 pt-4 pr-72 pl-8 text-22 font-medium text-white">
        <Words>{headline}</Words>
      </h1>
      {note && <p className="mt-4 px-8 text-12 leading-18 whitespace-pre-line text-white/80">{note}</p>}
      {children}
    </Page>
  </SystemStateBar>
);
