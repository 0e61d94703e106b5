/*
 * Draws one white card with an avatar and a title, a table of labelled facts and some optional
 * parts: an aside, a note, a ribbon and a row of actions. Callers supply the content, and an
 * optional part that is missing or empty is left out. The card itself asks the profile whether the
 * actions may be shown, so callers can pass them without testing the role.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { VelmoraImage } from "@/widgets/velmora_image";

/**
 * Only the avatar, the title and the facts must be given, and the first two may be null. Facts
 * appear in the key order of their object, which is the order of writing unless a label looks like
 * a whole number. Titles of the actions are React keys and must differ within a card.
 */
interface TeamCardProps {
  avatar: string | null;
  title: string | null;
  /** Small, beside the title. */
  aside?: string | null;
  /** Under the title. */
  note?: string | null;
  /** At the card's corner. */
  ribbon?: string | null;
  /** Each with its label. */
  facts: Record<string, ReactNode>;
  /** For the administrator alone. */
  actions?: readonly { title: string; look?: string; onTap: () => void }[];
  /** Makes the whole card one button. */
  onTap?: () => void;
}

/** A row in the lists of what belongs to the company: its people, who wants to join them, their posts. */
export const TeamCard = observer(
  ({ avatar, title, aside, note, ribbon, facts, actions = [], onTap }: TeamCardProps) => {
    // Without user info this is undefined, and the actions stay hidden.
    const isAdministrator = find(ProfileController).userInfo?.isAdministrator;
    // Only the title turns into a button, not the element around the card. The action buttons
    // would otherwise sit inside another button, which HTML does not allow.
    const Title = onTap ? "button" : "h3";
    // The ribbon is at most 84 wide and sticks out 4 past the edge, so it covers up to 80 of the
    // card. The 84 of padding that the header gets with a ribbon keeps the title clear of it.
    return (
      <div className="px-12 pb-10">
        <article className="relative isolate rounded-12 bg-white">
          <header className={`flex items-center gap-12 px-16 pt-16 ${ribbon ? "pr-84" : ""}`}>
            {VelmoraImage.userAvatar(avatar, { width: 44, height: 44 })}
            <div className="min-w-0 flex-1">
              <div className="flex items-baseline gap-8">
                <Title
                  {...(onTap && { type: "button", onClick: () => onTap() })}
                  className={`truncate text-left text-17 leading-24 font-medium ${onTap ? "presses-card before:rounded-12" : ""}`}
                >
                  {title}
                </Title>
                {aside && <span className="max-w-1/2 shrink-0 truncate text-12 text-ink-faint">{aside}</span>}
              </div>
              {note && <p className="truncate text-13 text-ink-faint">{note}</p>}
            </div>
          </header>
          <dl className="px-16 pt-10 pb-14 text-13">
            {Object.entries(facts).map(([label, value]) => (
              <div key={label} className="flex min-h-26 items-center justify-between gap-24">
                <dt className="shrink-0 text-ink-faint">{label}</dt>
                <dd className="min-w-0 truncate">{value}</dd>
              </div>
            ))}
          </dl>
          {isAdministrator && actions.length > 0 && (
            <footer className="flex divide-x-[0.5px] divide-line border-t-[0.5px] border-line">
              {actions.map(({ title, look = "", onTap }) => (
                <button key={title} type="button" className={`h-44 flex-1 text-14 ${look}`} onClick={() => onTap()}>
                  {title}
                </button>
              ))}
            </footer>
          )}
          {ribbon && <Ribbon>{ribbon}</Ribbon>}
        </article>
      </div>
    );
  },
);

/** It is folded round the card's edge. */
const Ribbon = ({ children }: { children: string }) => (
  <span className="absolute top-14 -right-4 max-w-84 rounded-tl-4 rounded-tr-4 bg-brand-gradient px-10 text-11 leading-20 text-white after:absolute after:top-full after:right-0 after:size-4 after:bg-[#861A1A] after:[clip-path:polygon(0_0,100%_0,0_100%)]">
    <span className="block truncate">{children}</span>
  </span>
);
