/*
 * Lists the company's videos and deletes them one by one. Rows come from the album set of the
 * video type and are told apart by albumId. A deletion goes to the server first and then drops the
 * row from the loaded list, without fetching it again. New videos are added on the editor page, so
 * the list is refreshed when this page is uncovered.
 */
import { makeAutoObservable } from "mobx";
import type { Logic } from "@/core/layer";
import { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import type { JMCompanyAlbumModel } from "@/model/company_profile_model";
import { granted } from "@/net/api_response";
import { CompanyApi } from "@/net/apis/company_api";
import { wholeList } from "@/net/list_reply";
import { JMEditCompanyPicPageType } from "@/routes/page_modes";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { VIDEOS } from "./album_logic";

/** The company's videos one by one; what is removed here goes at once. */
export class JMEditCompanyVideoListController implements Logic {
  readonly videoList = new PagedList(
    () => wholeList(CompanyApi.getAlbumSetList(VIDEOS.type)),
    ({ albumId }) => albumId,
  );

  readonly deleteVideo = new Task(async (_, video: JMCompanyAlbumModel) => {
    // The row goes after this await, so a deletion that throws leaves the list as it was.
    await granted(CompanyApi.deleteCompanyPhoto1(video, VIDEOS.type));
    this.videoList.update((row) => (row.albumId === video.albumId ? null : row));
  });

  constructor() {
    makeAutoObservable(this, { videoList: false }, { autoBind: true });
  }

  onUncovered() {
    void this.videoList.refreshSilently();
  }

  toEditor() {
    void RecruiterNavigator.toEditCompanyPicPage(JMEditCompanyPicPageType.video);
  }
}
