import { Notice } from "@/widgets/dialogs/notice_dialogs";
import { SourceType, VelmoraImage } from "@/widgets/velmora_image";

/** The code that leads to the service's contact in WeChat. */
export const ServiceCode = ({ url }: { url: string }) => (
  <div className="-mt-80 text-center">
    <Notice okText="好的" okColor="var(--color-brand)">
      <VelmoraImage source={url} sourceType={SourceType.NETIMAGE} width={180} height={180} className="mt-24" />
      <p className="py-16 text-14 leading-22 whitespace-pre-line">{"扫描二维码添加企业微信联系\n汐岚职选平台客服"}</p>
    </Notice>
  </div>
);
