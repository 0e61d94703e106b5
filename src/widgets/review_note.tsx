import type { ReactNode } from "react";

/** What the reviewers have said, or that they have not yet. */
export const ReviewNote = ({ isRefused, children }: { isRefused: boolean; children: ReactNode }) => (
  <div
    role="status"
    className={`flex items-center gap-12 rounded-8 px-12 py-10 text-13 leading-20 ${isRefused ? "bg-brand/8 text-brand" : "bg-[#F5A623]/12 text-[#B26A00]"}`}
  >
    {children}
  </div>
);
