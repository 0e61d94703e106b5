import { anyText, decimal, id, readable, record, required, text } from "@/core/record";
import { BusinessInfoModel } from "@/model/business_info_model";
import { ChartDataModel } from "@/model/chart_data_model";
import { CompanyDetailModel } from "@/model/company_detail_model";
import { CompanyModel } from "@/model/company_model";
import {
  JMCompanyAlbumModel,
  JMCompanyEditDetailModel,
  JMCompanyImproveModel,
  JMCompanySeniorModel,
  JMCompanyWelfareGroupModel,
} from "@/model/company_profile_model";
import { CorporationModel } from "@/model/corporation_model";
import { DefaultModel } from "@/model/default_model";
import { InviteCompanyInfoModel } from "@/model/invite_company_info_model";
import { PostTypeModel } from "@/model/post_type_model";
import {
  ChatSendLocationModel,
  CompanyAddressSelfListModel,
} from "@/model/recruit_talent/company_address_self_list_model";
import { PostManagerModel } from "@/model/recruit_talent/post_manager_model";
import { ApiResponse } from "../api_response";
import { part } from "../http_utils";
import { del, emptyMap, get, map, post, put, read, readList } from "../operation";

/** How a senior executive is introduced. */
export interface Senior {
  avatar: string;
  bossName: string;
  introduction: string;
  post: string;
}

/** Where a company's people work: a place on the map, and the door. */
interface AddressForm {
  corporationId: number | string;
  province: string | null;
  city: string | null;
  district: string | null;
  street: string | null;
  mapDetails: string | null;
  details: string | null;
  lat: number;
  lon: number;
  address?: string | null;
  beDefault?: number;
  community?: string;
}

/** An editor may hold more of a senior than is sent. */
const introduction = ({ avatar, bossName, introduction, post }: Senior) => ({ avatar, bossName, introduction, post });

class FoundCompany extends record({ cid: id, name: text }) {}
const foundCompany = {
  read(row: unknown) {
    const { cid, name } = FoundCompany.fromJson(row);
    return new CorporationModel({ corporationId: cid, corporationName: name });
  },
};

/** Labels and values travel in two lists; a label without a value is left out. */
const trend = {
  read(data: unknown) {
    const { xdata = [], ydata = [] } = (data ?? {}) as { xdata?: unknown[]; ydata?: unknown[] };
    const pairs = ydata.slice(0, xdata.length).map((value, at) => ({ name: xdata[at], value }));
    const figure = required(decimal, 0);
    return readable(
      pairs,
      ({ name, value }) => new ChartDataModel({ name: anyText.read(name), value: figure.read(value) }),
    );
  },
};

const ifAny = { guard: "if not empty" } as const;

export const CompanyApi = {
  // One company, as anyone sees it
  getCompanyInfo: (corporationId: number) =>
    get(`/company/view/${part(corporationId)}`, { corporationId }, read(CompanyDetailModel)),
  /** The post categories in which the company has posts. */
  getPostTypeList: (corporationId: number) =>
    get("/post/publishPost/manager/postTypeList", { corporationId }, readList(PostTypeModel)),
  getBusinessInfo: (corporationId: number) => get("/company/businessInfo", { corporationId }, read(BusinessInfoModel)),
  getCompanyPostChartCount: (corporationId: number) =>
    get(`/company/census/post/chart/count/${part(corporationId)}`, undefined, read(trend)),
  getCompanyPostChartSalary: (corporationId: number) =>
    get(`/company/census/post/chart/salary/${part(corporationId)}`, undefined, readList(ChartDataModel, ifAny)),
  /** Shares of the posts by the experience (1) or the education (2) that they ask for. */
  getCompanyPostChartPercentage: (corporationId: number, handleType: number) =>
    get("/company/census/post/chart/percentage", { corporationId, handleType }, readList(ChartDataModel, ifAny)),
  /** Salaries by experience (1) or education (2). */
  getCompanyPostChartSalaryPercentage: (corporationId: number, handleType: number) =>
    get("/company/census/post/chart/salary/percentage", { corporationId, handleType }, readList(ChartDataModel, ifAny)),

  // Searches
  getSearchCompany: (name: string) =>
    get("/company/simplelist", { name }, readList(foundCompany, { from: "rows", ...ifAny })),
  searchByPost: (key: string) =>
    get("/company/searchByPost", { key, type: 1 }, (body) =>
      Array.isArray(body.rows) ? readList(CompanyModel, { from: "rows", ...ifAny })(body) : { value: null },
    ),
  getPostOrBusiness: (key: string) =>
    get("/company/search", { key }, readList(DefaultModel, { from: "rows", ...ifAny })),

  // The recruiter's own company: the server knows which one that is
  getSelfCompanyInfo: () => get("/company/view/", undefined, read(CompanyDetailModel)),
  getCheckCompanyNeedImproveInfo: () => get("/company/checkNeedImproveInfo", undefined, read(JMCompanyImproveModel)),
  getCompanyEditDetails: () => get("/company/editDetails", undefined, read(JMCompanyEditDetailModel)),
  /** Asks for a new logo (1), trade (2) or short name (3); the last two come with a signed statement. */
  postCompanyApprove: (newObject: string, type: number, { annex }: { annex?: string } = {}) =>
    post("/company/approve", { newObject, type, annex }, emptyMap),
  /** Why the last change of a kind was refused has been read. */
  readRefusal: (type: number) => put("/company/approve/read", { type }, emptyMap),
  updateCompanyScale: (scale: number) => put("/company/updateScale", { scale }, emptyMap),
  updateCompanyFinanceStage: (financeStage: number) => put("/company/updateFinanceStage", { financeStage }, emptyMap),
  updateCompanyIntro: (introduction: string) => put("/company/updateIntroduction", { introduction }, emptyMap),
  /** Changes what is given; the welfare ids are joined by ",". */
  updateCompanyWelfare: (changes: {
    breakStatus?: number;
    overtime?: number;
    workStart?: string;
    workEnd?: string;
    otherWelfare?: string;
  }) => {
    const { breakStatus, overtime, workStart, workEnd, otherWelfare } = changes;
    return post("/company/welfare", { breakStatus, overtime, workStart, workEnd, otherWelfare }, emptyMap);
  },
  getCompanyWelfareGroupDict: () =>
    get("/company/welfare/groupdict", undefined, read(JMCompanyWelfareGroupModel, ifAny)),

  /** Pictures (1) or videos (2). */
  getAlbumSetList: (type: number) => get("/company/album/setlist", { type }, readList(JMCompanyAlbumModel)),
  addCompanyPhotos: (items: { fileUrl: string }[]) => post("/company/album/addImages", items, emptyMap),
  addCompanyVideos: (items: { fileUrl: string }[]) => post("/company/album/addVideos", items, emptyMap),
  /** An item of the album: a picture (1) or a video (2). */
  deleteCompanyPhoto1: (item: JMCompanyAlbumModel, fileType: number) =>
    del("/company/album/del", { ...item.toJson(), fileType }, emptyMap),
  /** One after the other, as far as the server agrees; answers what it has said last. */
  async deleteCompanyPhotos(items: readonly JMCompanyAlbumModel[], fileType: number): Promise<ApiResponse<object>> {
    let reply = new ApiResponse<object>();
    for (const item of items) if (reply.isSuccess) reply = await CompanyApi.deleteCompanyPhoto1(item, fileType);
    return reply;
  },

  getCompanyBossList: () => get("/company/boss/list", undefined, readList(JMCompanySeniorModel)),
  postCompanyBoss: (senior: Senior) => post("/company/boss", introduction(senior), emptyMap),
  /** Changes one, which is then reviewed again. */
  resubmitCompanyBoss: (bossId: number, senior: Senior) =>
    post("/company/boss/resubmit", { bossId, ...introduction(senior) }, emptyMap),
  deleteCompanyBoss: (bossId: number) => del(`/company/boss/${part(bossId)}`, undefined, emptyMap),

  getCompanyAddressSelfList: () =>
    get("/company/address/selfList", undefined, read(CompanyAddressSelfListModel, { from: "body" })),
  getSelfCompanyLocationList: () =>
    get("/company/address/selfList", { pageSize: 100 }, readList(ChatSendLocationModel, { from: "rows" })),
  saveCompanyAddress: (address: AddressForm) => post("/company/address/add", address),
  updateCompanyAddress: (address: AddressForm & { addrId: number | null }) =>
    put("/company/address/update", address, emptyMap),

  /** All colleagues' posts. */
  getCompanyPostManager: (pageNum: number) =>
    get("/company/postManager", { pageNum, pageSize: 20 }, read(PostManagerModel)),

  // The invitation by a colleague
  /** Follows its link or QR code: gives the login with which it is answered, or a stranger the number that it is for. */
  openInvitation: (inviteId: string) => post("/company/colleague/invite/open", { inviteId }, map),
  inviteJoinCompanyInfo: (inviteId: string) =>
    get(`/company/colleague/invite/view/${part(inviteId)}`, undefined, read(InviteCompanyInfoModel)),
  inviteJoinCompany: ({ avatar, email, name, inviteId }: Record<"avatar" | "email" | "name" | "inviteId", string>) =>
    put("/company/colleague/invite/join", { avatar, email, name, inviteId }, emptyMap),
  /** Who still looks for work goes on with that, by another login. */
  inviteRefuseJoinCompany: (inviteId: string) => put("/company/colleague/invite/refuse", { inviteId }, map),
};
