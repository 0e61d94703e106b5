/*
 * Lets a recruiter pick a new company logo and submit it for review. A sheet answers where the
 * picture comes from, the matching picker yields a file, and the logic uploads it and keeps the
 * address as the wish shown in the tile. Nothing is requested until the save button is tapped, and
 * unlike the other changes a logo needs no declaration.
 */
import { observer } from "mobx-react-lite";
import { navigator } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { MediaSource } from "@/platform/media/media";
import { Page } from "@/widgets/page";
import { captureImageWithCamera, selectImageFromGallery } from "@/widgets/sheets/cameras_and_albums_bottom";
import { BarButton } from "@/widgets/velmora_app_bar";
import { PictureTile } from "../picture_tile";
import { uploadHint } from "../upload_hint";
import { CompanyChangeLogic } from "./company_change_logic";
import { JMEditLogoUploadPhotoView } from "./logo_source_sheet";
import { PastRequest } from "./past_request";

export const JMEditCompanyLogoView = observer(() => {
  const { wish, save, uploadCompanyLogo } = useLogic(CompanyChangeLogic);
  const choose = async () => {
    // The sheet answers "camera", "album" or, when cancelled, nothing; with nothing no picker
    // opens and the old logo stays.
    const source = await navigator.openSheet<MediaSource>(<JMEditLogoUploadPhotoView />);
    const file = source && (await pick[source]());
    if (file) await uploadCompanyLogo.run(file);
  };
  return (
    <Page appBar={{ actions: <BarButton title="保存" onTap={save.run} /> }} className="px-24 pb-24">
      <h1 className="pt-10 text-24 font-semibold">编辑公司的Logo</h1>
      <p className="pt-6 text-13 leading-20 text-ink-faint">
        你上传的公司logo将出现在公司主页以及公司下展示的所有职位上，建议您上传清晰规范的logo图，详细可参考
        <button type="button" className="text-brand" onClick={() => void uploadHint("Logo图片")}>
          上传注意事项
        </button>
      </p>
      <PastRequest />
      <div className="pt-24">
        <PictureTile address={wish.value} onTap={choose} />
      </div>
    </Page>
  );
});

/**
 * The keys must match what the sheet closes with. It may stand below the view because it is read
 * on a tap, after the module has run.
 */
const pick = { camera: captureImageWithCamera, album: selectImageFromGallery };

export const JMEditCompanyLogoBinding = binding(JMEditCompanyLogoView, CompanyChangeLogic);
