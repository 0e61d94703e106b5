import type { DefaultModel } from "@/model/default_model";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** How many a resume can hold. */
export const MOST_CERTIFICATES = 20;

export const tellMostCertificates = () => VelmoraToast.show(`最多选择${MOST_CERTIFICATES}个资格证书`);

/** What can be chosen of a certificate: its levels, or itself when it has none. */
export const choicesOf = (certificate: DefaultModel): readonly DefaultModel[] =>
  certificate.subList?.length ? certificate.subList : [certificate];
