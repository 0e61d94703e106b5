import type { PropsWithChildren } from "react";
import { asset } from "@/assets";

interface AgreementProps {
  isGiven: boolean;
  onTap: () => void;
}

/** What a user has to agree to, with a mark that says so, below the button that takes it. */
export const Agreement = ({ isGiven, onTap, children }: PropsWithChildren<AgreementProps>) => (
  <div className="mt-16 flex items-start text-12 leading-18 text-ink-soft">
    <button
      type="button"
      role="checkbox"
      aria-checked={isGiven}
      aria-label="同意协议"
      className="relative mt-1 mr-6 size-16 shrink-0 before:absolute before:-inset-12"
      onClick={onTap}
    >
      {isGiven ? (
        <img src={asset("assets/images/icon_sel.svg")} alt="" className="size-full" />
      ) : (
        <span className="block size-full rounded-full border border-[#BFBEBE]" />
      )}
    </button>
    <p>{children}</p>
  </div>
);
