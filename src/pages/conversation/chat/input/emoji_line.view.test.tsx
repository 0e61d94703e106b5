/*
 * Makes the first load of a font fail as it does without a network, then fills in an emoji's name
 * and waits until the font "faces" is loaded after all.
 */
import { createRef, useState } from "react";
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { eventually } from "@/testing/eventually";
import { draw } from "@/testing/phone";
import { EmojiLine } from "./emoji_line";

test("emoji are pictures also in a line that was drawn without a network", async () => {
  const load = vi.spyOn(FontFace.prototype, "load").mockRejectedValue(new DOMException("", "NetworkError"));
  const Line = () => {
    const [text, setText] = useState("");
    return <EmojiLine ref={createRef()} aria-label="消息" value={text} onChange={setText} />;
  };
  await draw(<Line />);
  await eventually(() => expect(load).toHaveBeenCalled());
  // Goes before the text comes, so that the next load can succeed.
  load.mockRestore();
  await page.getByLabelText("消息").fill("[微笑]");
  await eventually(() =>
    expect([...document.fonts].map(({ family, status }) => family + status)).toContain("facesloaded"),
  );
});
