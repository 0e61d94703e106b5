/*
 * Tells on each change page whether an earlier request of the same kind is under review or was
 * refused, and draws nothing if neither holds. A pending request takes precedence over a refusal.
 */
import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_hooks";
import { CompanyChange } from "@/shared/codes";
import { LoadedView } from "@/widgets/loaded_view";
import { ReviewNote } from "@/widgets/review_note";
import { VelmoraImage } from "@/widgets/velmora_image";
import { CompanyChangeLogic } from "./company_change_logic";

/** What has become of the last request for the same. */
export const PastRequest = observer(() => {
  // Read here and not inside draw, so that this observer tracks them and renders again when the
  // details arrive.
  const { details, refused, awaited, change } = useLogic(CompanyChangeLogic);
  const draw = () => {
    if (!awaited && !refused) return null;
    const isLogo = change.type === CompanyChange.logo;
    // For a logo, awaited holds a picture's address, so a fixed wording stands in the sentence and
    // the picture is drawn beside it.
    const name = isLogo ? "您提交的Logo" : `“${awaited || refused?.name}”`;
    return (
      <div className="pt-16">
        <ReviewNote isRefused={!awaited}>
          {isLogo && VelmoraImage.companyLogo(awaited || refused?.newObject, { width: 40, height: 40, radius: 6 })}
          <p className="min-w-0 flex-1">
            {awaited ? `${name}正在审核中，再次提交将以新的申请为准` : `${name}未通过审核：${refused?.cause}`}
          </p>
        </ReviewNote>
      </div>
    );
  };
  return (
    <LoadedView of={details} isPart waiting="">
      {draw}
    </LoadedView>
  );
});
