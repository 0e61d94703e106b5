/**
 * Shows two captioned facts side by side. The count loses its fraction, so 12.7 reads "12个", and
 * an unknown one reads "-"; the status is a fixed text.
 */
const Fact = ({ title, text }: { title: string; text: string }) => (
  <div>
    <div className="text-13 leading-18 text-ink-faint">{title}</div>
    <div className="text-14 leading-20">{text}</div>
  </div>
);

/** Stands over the charts about a company's posts. */
export const RecruitHeader = ({ newPosts }: { newPosts: number | null }) => (
  <div className="mt-21 flex shrink-0 justify-evenly">
    <Fact title="近期新增岗位" text={newPosts === null ? "-" : `${Math.trunc(newPosts)}个`} />
    <Fact title="招聘状态" text="火热招聘" />
  </div>
);
