/*
 * Opens a sheet with the rules for pictures; the caller's words for the picture go into the first
 * rule.
 */
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import { TitledSheet } from "@/widgets/sheets/titled_sheet";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";

/** What a picture has to be like, to pass its review. */
export const uploadHint = (what: string) => navigator.openSheet(<JMEditUploadHintView what={what} />);

/**
 * Shown as a layer of its own, so the button can close it through `useLayer` and the page below
 * stays open.
 */
function JMEditUploadHintView({ what }: { what: string }) {
  const layer = useLayer();
  return (
    <TitledSheet
      title="上传注意事项"
      isLeft
      footer={<VelmoraLongButton title="我知道了" onPressed={() => layer.close()} />}
      className="pt-8 pb-12"
    >
      <ol className="space-y-12 text-13 leading-20">
        <li>
          1、请上传真实、清晰且完整的{what}
          ，含有其他无关内容将无法通过审核(包括但不限于含无关水印、招聘信息、联系方式、二维码等);
        </li>
        <li>2、上传的图片和信息须符合中国相关法律法规，不得含有违法内容或不良信息。</li>
      </ol>
    </TitledSheet>
  );
}
