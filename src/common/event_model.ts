import { EventBus } from "@/core/event_bus";
import type { CompanyDetailModel } from "@/model/company_detail_model";
import type { PostInfoModel } from "@/model/post_info_model";

/** The app's event bus. Its events follow. */
export const EventBusController = { eventBus: new EventBus() };

/** The number of unread chat messages is known anew. */
export class UnreadMsgNumEvent {
  constructor(readonly count: number) {}
}

/** Another page leads to one of home's tabs. */
export class HomeTabEvent {
  constructor(readonly index: number) {}
}

/** The user has done something to a post, or learned something new of it: each field that is given replaces the post's own. */
export class UpdatePostDetailActionEvent {
  constructor(
    readonly postId: number,
    readonly change: Parameters<PostInfoModel["with"]>[0],
    readonly postInfo?: PostInfoModel,
  ) {}
}

/** A company has been collected (1) or given up. */
export class UpdateCompanyCollectEvent {
  constructor(
    readonly corporationId: number,
    readonly collectStatus: number,
    readonly companyDetail: CompanyDetailModel,
  ) {}
}

/** The job seeker keeps away from these companies from now on, or no longer. */
export class ShieldCompaniesEvent {
  constructor(
    readonly corporationIds: readonly number[],
    readonly isShielded: boolean,
  ) {}
}

/** The job seeker has waved away a recruiter, or takes that back, be it for one post. */
export class UpdateUnwantedRecruitersEvent {}

export class UpdateSearchHistoryEvent {
  constructor(readonly keyword: string) {}
}

/** The home address has been saved. */
export class UpdateMyAddressEvent {}

/** A post category has been chosen. */
export class JobListSelectEvent {
  constructor(readonly job: { code: number | null; name: string | null }) {}
}

/** What the recruiter can do about a talent. Unsuitable is one for the post `positionId`, or for every post with 0. */
export type TalentChange =
  { isFirstChat: boolean } | { collected: number } | { inappropriate: number; positionId: number };

export class UpdateTalentEvent {
  constructor(
    readonly userId: number,
    readonly change: TalentChange,
  ) {}
}

/** The recruiter has published a post, or changed, opened, closed or sorted their own. */
export class UpdateOwnPostsEvent {}
