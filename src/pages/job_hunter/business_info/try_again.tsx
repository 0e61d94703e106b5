import { FailedLine } from "@/widgets/no_data_widget";
import { Spinner } from "@/widgets/velmora_loading";

interface TryAgainProps {
  isLoading: boolean;
  onTap: () => void;
}

/** Stands where something is on its way, or could not be loaded. */
export const TryAgain = ({ isLoading, onTap }: TryAgainProps) =>
  isLoading ? (
    <span className="m-auto animate-late text-ink-faint" role="status" aria-label="加载中">
      <Spinner className="size-20" />
    </span>
  ) : (
    <div className="m-auto">
      <FailedLine onRetry={onTap} />
    </div>
  );
