/*
 * Holds the building blocks shared by the parts of the online resume: the frame with title and
 * icon, the two icons, the text style and the props of a part.
 */
import { PencilLine, SquarePlus } from "lucide-react";
import type { ReactNode } from "react";
import type { ResumeNoteModel } from "@/model/resume_note_model";
import { IconButton } from "@/widgets/icon_button";

/**
 * Parts get the whole resume and pick out their own fields.
 */
export interface PartProps {
  resume: ResumeNoteModel;
}

export const Edit = () => <PencilLine className="size-16 text-ink-soft print:hidden" strokeWidth={1.6} />;
export const Add = () => <SquarePlus className="size-18 text-ink-soft print:hidden" strokeWidth={1.6} />;

/**
 * Kept apart from Section for the rows that carry a section title without being a Section, such as
 * the job status.
 */
export const TITLE = "text-18 leading-25 font-semibold";

interface SectionProps {
  title: string;
  /** Beside the title. */
  help?: ReactNode;
  icon?: ReactNode;
  /** What the icon says to a screen reader. */
  action?: string;
  /** Without it there is no icon. */
  onTap?: () => unknown;
  children?: ReactNode;
}

/**
 * Action and title are joined into the spoken label: "添加" and "工作经历" give "添加工作经历".
 */
export const Section = ({ title, help, icon = <Add />, action = "添加", onTap, children }: SectionProps) => (
  <section className="border-b-[0.5px] border-line py-18">
    <div className="flex items-center">
      <h3 className={TITLE}>{title}</h3>
      {help}
      {onTap && (
        <IconButton label={`${action}${title}`} className="-my-10 -mr-13 ml-auto" onTap={() => void onTap()}>
          {icon}
        </IconButton>
      )}
    </div>
    {children}
  </section>
);

/**
 * Here lines is a whole class name such as "line-clamp-3", not a number.
 */
export const Text = ({ lines, children }: { lines: string; children: string }) => (
  <span className={`mt-8 text-15 leading-[1.5] text-ink-soft ${lines}`}>{children}</span>
);
