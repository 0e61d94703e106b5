import { ListNotice } from "../no_data_widget";

interface LeftOutProps {
  /** What was asked for and is there, though not by the filter. */
  name?: string;
  onClear: () => void;
}

/** "" where the filter leaves nothing. Else something like it may be left: 公区保洁 for 保洁. */
export const leftOutText = (name: string) => (name ? `筛选隐藏了更符合“${name}”的结果` : "没有符合筛选条件的结果");
export const CLEAR_FILTER = "清除筛选";

/** Above the rows that a list has in place of what nobody offers; "" where nothing was named. */
export const NotFound = ({ name }: { name: string }) => (
  <p className="truncate px-16 pt-14 text-12 text-ink-faint" role="status">
    {name ? `没有找到“${name}”，以下是其他结果` : "以下是全部结果，可以输入更具体的内容"}
  </p>
);

/** In place of a list's rows, when its filter leaves none. */
export const NoneLeft = ({ onClear }: LeftOutProps) => (
  <ListNotice title={leftOutText("")} button={CLEAR_FILTER} onTap={onClear} />
);

/** Above the rows that the filter has left. */
export const LeftOut = ({ name = "", onClear }: LeftOutProps) => (
  <div className="flex gap-12 px-16 pt-14 text-12 text-ink-faint">
    <p className="min-w-0 flex-1 truncate" role="status">
      {leftOutText(name)}
    </p>
    <button type="button" className="relative text-brand before:absolute before:-inset-12" onClick={() => onClear()}>
      {CLEAR_FILTER}
    </button>
  </div>
);
