import { useLayer } from "@/core/navigator_view";
import { SourceType, VelmoraImage } from "@/widgets/velmora_image";

/** The code that leads to the service's contact in WeChat. */
export function ServiceCode({ url }: { url: string | null }) {
  const layer = useLayer();
  return (
    <div className="-mt-80 w-280 overflow-hidden rounded-12 bg-white text-center text-14">
      <VelmoraImage source={url} sourceType={SourceType.NETIMAGE} width={180} height={180} className="mt-24" />
      <p className="py-16 leading-22 whitespace-pre-line">{"扫描二维码添加企业微信联系\n汐岚职选平台客服"}</p>
      <button
        type="button"
        className="h-46 w-full border-t-[0.5px] border-[#979797]/40 text-16 text-brand presses-row"
        onClick={() => layer.close()}
      >
        好的
      </button>
    </div>
  );
}
