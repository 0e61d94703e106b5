import { NoDataWidget } from "../no_data_widget";

export const NoFigures = () => <NoDataWidget title="暂无数据" titleSize={13} titleColor="#666666" />;
