import type { ReactNode } from "react";
import { asset } from "@/assets";
import { Page } from "@/widgets/page";
import { VelmoraAppBar } from "@/widgets/velmora_app_bar";

interface TalentsPageProps {
  title: string;
  /** What the talents are sifted by. */
  header: ReactNode;
  children: ReactNode;
}

/** The frame of the lists of talents whom the recruiter knows. */
export const TalentsPage = ({ title, header, children }: TalentsPageProps) => (
  <Page appBar={null} isGrey scrolls={false}>
    <header className="relative isolate shrink-0">
      <img
        src={asset("assets/image_recruit/communication_history_bg.png")}
        alt=""
        className="absolute inset-0 -z-1 size-full"
      />
      <VelmoraAppBar barTitle={title} bgColor="transparent" />
      {header}
    </header>
    {children}
  </Page>
);
