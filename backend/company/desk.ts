import { AlbumType, ReviewStatus } from "../../src/shared/codes.ts";
import type { DeskEntry } from "../desk/sections.ts";
import type { Backend } from "../kit.ts";
import { UNFIT } from "../market/desk.ts";
import type { Company, ReviewedChange } from "../market/world.ts";
import { industryName } from "../reference/industries.ts";
import { releaseFile } from "../storage/addresses.ts";
import { Members } from "../team/members.ts";

const TITLES: Record<ReviewedChange, string> = {
  logo: "更换公司标志",
  trade: "变更所属行业",
  abbreviation: "变更公司简称",
};

/** Reviews of company profiles in the admin panel. */
export function addCompanyDesk(backend: Backend): void {
  const members = new Members(backend);
  const { companies } = backend.world.market;

  const pass = (company: Company, change: ReviewedChange, value: string) => {
    releaseFile(backend, company.pending[change]?.annex);
    delete company.pending[change];
    if (change === "trade") company.trade = Number(value);
    else company[change] = value;
    const administrator = members.administrator(company.id);
    if (administrator) members.noteChange(administrator);
    for (const one of members.of(company.id)) members.pushRecord(one);
  };

  const changesOf = (company: Company): DeskEntry[] =>
    (Object.keys(company.pending) as ReviewedChange[]).flatMap((change) => {
      const asked = company.pending[change];
      if (!asked || asked.refused !== undefined) return [];
      const { value, annex, at } = asked;
      const files = change === "logo" ? [company.logo, value].filter(Boolean) : annex ? [annex] : [];
      return {
        id: `${company.id}-${change}`,
        by: company.id,
        read: () => ({
          at,
          title: `${TITLES[change]} · ${company.name}`,
          text: {
            logo: company.logo ? "原标志，新标志" : "新标志",
            trade: `${industryName(company.trade)} → ${industryName(Number(value))}`,
            abbreviation: `${company.abbreviation} → ${value}`,
          }[change],
          files,
          actions: [
            { label: "通过", run: () => pass(company, change, value) },
            { label: "驳回", hint: UNFIT, run: (cause) => void Object.assign(asked, { refused: cause || UNFIT }) },
          ],
        }),
      };
    });

  const handedIn = (company: Company): DeskEntry[] =>
    [
      ...company.album.map((item) => ({
        item,
        title: item.type === AlbumType.picture ? "公司照片" : "公司视频",
        text: "",
        file: item.url,
      })),
      ...company.seniors.map((item) => ({
        item,
        title: "高管介绍",
        text: `${item.name}，${item.post}\n${item.introduction}`,
        file: item.avatar,
      })),
    ]
      .filter(({ item }) => item.status === ReviewStatus.waits)
      .map(({ item, title, text, file }) => {
        const answer = (status: ReviewStatus, reason: string | null) => () => {
          if (status === ReviewStatus.passed && "passed" in item) releaseFile(backend, item.passed?.avatar); // replaced by this one
          Object.assign(item, { status, reason });
        };
        return {
          id: String(item.id),
          by: company.id,
          read: () => ({
            at: item.at,
            title: `${title} · ${company.name}`,
            text,
            files: [file],
            actions: [
              { label: "通过", run: answer(ReviewStatus.passed, null) },
              {
                label: "驳回",
                hint: "内容不清晰",
                run: (cause) => answer(ReviewStatus.refused, cause || "内容不清晰")(),
              },
            ],
          }),
        };
      });

  const entriesOf = (company: Company) => [...changesOf(company), ...handedIn(company)];
  backend.desk.push({
    id: "companies",
    title: "公司资料审核",
    empty: "没有等待审核的公司资料",
    entries: () =>
      companies
        .look()
        .filter((company) => entriesOf(company).length > 0)
        .flatMap(({ id }) => entriesOf(companies.get(id)!)), // the actions change the company
  });
}
