import type { Pages, RouteTable } from "@/core/navigator";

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
  "/EditWorkExceptionPage": () =>
    import("@/pages/job_hunter/resume/experience/edit_work_exception_binding").then((m) => m.EditWorkExceptionBinding),
  "/EditEducateExperiencePage": () =>
    import("@/pages/job_hunter/resume/experience/edit_educate_experience_binding").then(
      (m) => m.EditEducateExperienceBinding,
    ),
  "/EditProjectExceptionPage": () =>
    import("@/pages/job_hunter/resume/experience/edit_project_exception_binding").then(
      (m) => m.EditProjectExceptionBinding,
    ),
  "/EditTextViewPage": () =>
    import("@/pages/job_hunter/resume/text/edit_text_view_binding").then((m) => m.EditTextViewBinding),
  "/EditShortTextViewPage": () =>
    import("@/pages/job_hunter/resume/text/edit_short_text_view_binding").then((m) => m.EditShortTextViewBinding),
} satisfies Partial<RouteTable<Pages>>;
