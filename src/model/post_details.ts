import type { PostInfoModel } from "./post_info_model";

/** The working hours of a part-time post. */
export interface PartTimeHours {
  /** Codes of days joined by ","; 0 is any day. */
  workDays: string | null;
  /** 1 the periods in workTimes, 2 no fixed hours. */
  workTimeMode: number | string | null;
  workTimes: readonly { startTime: string | null; endTime: string | null }[] | null;
}

/** A field that is sent as "" where nothing is chosen. */
type Chosen<Name extends keyof PostInfoModel> = { [N in Name]: PostInfoModel[N] | "" };

/** A post as its form sends it. */
export type PostDetails = Chosen<
  | "background"
  | "experience"
  | "industry"
  | "lowestMoney"
  | "maximumMoney"
  | "monthMoney"
  | "packetMoney"
  | "postAddress"
  | "postAddressId"
  | "postDuty"
  | "postId"
  | "postName"
  | "redPacket"
  | "tag"
  | "title"
  | "type"
> & { industryType: number; corporationId?: unknown; corporationName?: unknown } & (
    | Chosen<"moneyType">
    | (Chosen<"settlementMethod" | "settlementUnit" | "endTime"> & Partial<PartTimeHours>)
  );
