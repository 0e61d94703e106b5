import { expect, onTestFinished, test } from "vitest";
import { cdp } from "vitest/browser";
import { navigator } from "@/core/navigator";
import { binding } from "@/core/navigator_hooks";
import { PagedList } from "@/core/paged_list";
import { openPage, still } from "@/testing/phone";
import { FoldedText } from "./folded_text";
import { Page } from "./page";
import { PagedListView } from "./paged_list_view";
import { VelmoraLongButton } from "./velmora_long_button";

const onPaper = async () => {
  const setMedia = (media: string) => cdp().send("Emulation.setEmulatedMedia", { media });
  onTestFinished(async () => void (await setMedia("")));
  await setMedia("print");
  await still();
  // biome-ignore lint/performance/useDomNodeTextContent: it leaves out what isn't shown
  const words = document.body.innerText.split(/\s+/).filter(Boolean);
  return { words, height: document.scrollingElement!.scrollHeight };
};

test("a printed page is whole, over as many sheets as it takes, without its buttons and what lies around it", async () => {
  const LINES = 200;
  const Resume = () => (
    <Page title="简历" footer={<VelmoraLongButton title="沟通" />}>
      <FoldedText text={"一行\n".repeat(LINES)} />
      <p>末尾</p>
    </Page>
  );
  await openPage(binding(() => <Page title="下面">下面的内容</Page>));
  void navigator.openPage(binding(Resume));
  await still();
  void navigator.openDialog(<p>问题</p>);
  await still();
  const { words, height } = await onPaper();
  expect(words).toEqual(["简历", ...Array(LINES).fill("一行"), "末尾"]);
  expect(height).toBeGreaterThan(LINES * 22);
});

test("printed rows of a list stand below one another, whatever height they have on paper", async () => {
  const list = new PagedList(
    async () => ({ rows: [1, 2, 3, 4], last: true }),
    (row: number) => row,
  );
  const Rows = () => (
    <Page scrolls={false}>
      <PagedListView list={list}>{(row) => <p className="h-150 print:h-400">第{row}行</p>}</PagedListView>
    </Page>
  );
  await openPage(binding(Rows));
  await expect.poll(() => document.querySelectorAll("p").length).toBe(4);
  expect((await onPaper()).height).toBeGreaterThan(1600);
});
