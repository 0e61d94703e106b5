/*
 * Takes the place of a chart with a small, soft-coloured notice, whose text can be replaced.
 */
import { NoDataWidget } from "../no_data_widget";

export const NoFigures = ({ title = "暂无数据" }) => (
  <NoDataWidget title={title} titleSize={13} titleColor="var(--color-ink-soft)" />
);
