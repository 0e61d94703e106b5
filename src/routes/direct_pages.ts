import type { Page } from "@/core/layer";
import type { CompanyAlbum } from "@/model/company_detail_model";
import type { CompanyModel } from "@/model/company_model";
import type { DefaultModel } from "@/model/default_model";
import type { PostInfoModel } from "@/model/post_info_model";
import type { EducationExperienceModel, ProjectExperienceModel, WorkExperienceModel } from "@/model/resume_note_model";
import type { EditShortTextPageType, EditViewPageType } from "./page_modes";

/** Pages that only the navigators open; their names are those of the pages themselves. */
export class DirectPages {
  "/PostDetailPage": Page<{ postInfo: PostInfoModel; isChatPage: boolean }> = () =>
    import("@/pages/job_hunter/post_detail/post_detail_view").then((m) => m.PostDetailBinding);
  "/RecruiterOtherPostPage": Page<{ postInfo: PostInfoModel }> = () =>
    import("@/pages/job_hunter/recruiter_other_post/recruiter_other_post_view").then(
      (m) => m.RecruiterOtherPostBinding,
    );
  "/CompanyDetailPage": Page<{ corporationId: number; known?: CompanyModel }> = () =>
    import("@/pages/job_hunter/company_detail/company_detail_view").then((m) => m.CompanyDetailBinding);
  "/BusinessInfoPage": Page<{ corporationId: number }> = () =>
    import("@/pages/job_hunter/business_info/business_info_view").then((m) => m.BusinessInfoBinding);
  "/CompanyAddressPage": Page<{ address: string; corporationName: string; latitude: number; longitude: number }> = () =>
    import("@/pages/job_hunter/company_address/company_address_view").then((m) => m.CompanyAddressBinding);
  "/CompanyAlbumPage": Page<{ album: CompanyAlbum[] }> = () =>
    import("@/pages/job_hunter/company_album/company_album_view").then((m) => m.CompanyAlbumBinding);
  "/VideoPlayerPage": Page<{ url: string }> = () =>
    import("@/pages/media_page/video_player_view").then((m) => m.VideoPlayerBinding);
  "/PictureViewerPage": Page<{ urls: string[]; index: number }> = () =>
    import("@/pages/media_page/picture_viewer_view").then((m) => m.PictureViewerBinding);
  "/EditWorkExceptionPage": Page<{ isNew: boolean; entry: WorkExperienceModel | null }> = () =>
    import("@/pages/job_hunter/resume/experience/experience_view").then((m) => m.EditWorkExceptionBinding);
  "/EditEducateExperiencePage": Page<{ isNew: boolean; entry: EducationExperienceModel | null }> = () =>
    import("@/pages/job_hunter/resume/experience/experience_view").then((m) => m.EditEducateExperienceBinding);
  "/EditProjectExceptionPage": Page<{ isNew: boolean; entry: ProjectExperienceModel | null }> = () =>
    import("@/pages/job_hunter/resume/experience/experience_view").then((m) => m.EditProjectExceptionBinding);
  /** Its opener has the text while it is being written, and null while it wouldn't be taken. */
  "/EditTextViewPage": Page<
    { type: EditViewPageType; content: string | null; onWritten?: (text: string | null) => void },
    string
  > = () => import("@/pages/job_hunter/resume/text/text_editor_view").then((m) => m.EditTextViewBinding);
  /** A suggestion comes back as what it stands for. */
  "/EditShortTextViewPage": Page<{ type: EditShortTextPageType; content: string | null }, string | DefaultModel> = () =>
    import("@/pages/job_hunter/resume/text/text_editor_view").then((m) => m.EditShortTextViewBinding);
}
