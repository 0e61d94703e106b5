import type { RouteTable } from "@/core/navigator";
import { notYet } from "@/pages/not_yet/not_yet_binding";

/** Pages that only the navigators open; their names are those of the pages themselves. */
export const directPages: RouteTable = {
  "/PostDetailPage": notYet,
  "/RecruiterOtherPostPage": notYet,
  "/CompanyDetailPage": notYet,
  "/BusinessInfoPage": notYet,
  "/CompanyAddressPage": notYet,
  "/CompanyAlbumPage": notYet,
  "/VideoPlayerPage": notYet,
  "/PictureViewerPage": notYet,
  "/EditWorkExceptionPage": notYet,
  "/EditEducateExperiencePage": notYet,
  "/EditProjectExceptionPage": notYet,
  "/EditTextViewPage": notYet,
  "/EditShortTextViewPage": notYet,
};
