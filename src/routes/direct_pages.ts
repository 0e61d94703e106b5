import type { Pages, RouteTable } from "@/core/navigator";
import { notYet } from "./not_yet";

/** Pages that only the navigators open; their names are those of the pages themselves. */
export const directPages = {
  "/PostDetailPage": () =>
    import("@/pages/job_hunter/post_detail/post_detail_binding").then((m) => m.PostDetailBinding),
  "/RecruiterOtherPostPage": () =>
    import("@/pages/job_hunter/recruiter_other_post/recruiter_other_post_binding").then(
      (m) => m.RecruiterOtherPostBinding,
    ),
  "/CompanyDetailPage": () =>
    import("@/pages/job_hunter/company_detail/company_detail_binding").then((m) => m.CompanyDetailBinding),
  "/BusinessInfoPage": () =>
    import("@/pages/job_hunter/business_info/business_info_binding").then((m) => m.BusinessInfoBinding),
  "/CompanyAddressPage": () =>
    import("@/pages/job_hunter/company_address/company_address_binding").then((m) => m.CompanyAddressBinding),
  "/CompanyAlbumPage": () =>
    import("@/pages/job_hunter/company_album/company_album_binding").then((m) => m.CompanyAlbumBinding),
  "/VideoPlayerPage": () => import("@/pages/media_page/video_player_binding").then((m) => m.VideoPlayerBinding),
  "/PictureViewerPage": () => import("@/pages/media_page/picture_viewer_binding").then((m) => m.PictureViewerBinding),
  "/EditWorkExceptionPage": notYet,
  "/EditEducateExperiencePage": notYet,
  "/EditProjectExceptionPage": notYet,
  "/EditTextViewPage": notYet,
  "/EditShortTextViewPage": notYet,
} satisfies Partial<RouteTable<Pages>>;
