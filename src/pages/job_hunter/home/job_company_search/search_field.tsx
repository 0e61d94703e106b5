import { type ComponentProps, useState } from "react";
import { VelmoraSearchBar } from "@/widgets/velmora_search_bar";

type Bar = ComponentProps<typeof VelmoraSearchBar>;
type Props = Omit<Bar, "value" | "onChange"> & Required<Pick<Bar, "value" | "onChange">>;

/** A search bar that tells its text only once the characters in it are no longer being composed. */
export function SearchField({ value, onChange, ...bar }: Props) {
  const [composed, setComposed] = useState<string | null>(null);
  return (
    <div
      onCompositionStart={() => setComposed(value)}
      onCompositionEnd={({ target }) => {
        setComposed(null);
        onChange((target as HTMLInputElement).value);
      }}
    >
      <VelmoraSearchBar {...bar} value={composed ?? value} onChange={composed === null ? onChange : setComposed} />
    </div>
  );
}
