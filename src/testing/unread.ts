/*
 * Wraps a fetch so that each field an app's request sends is compared with the names the back end
 * has asked its input for. The patched `Input.prototype.sent` collects those names in a shared
 * set, and the wrapper consults that set once the reply is there. What is neither read nor listed
 * in `UNREAD` goes to `console.error`.
 */
import { Input } from "../../backend/input.ts";

/** Fields that the server's API has, though the back end here has no use for them, or not always. */
const UNREAD = new Set(
  `adcode address approveId avatar beDefault blockStatus bossUserId businessId businessName chatroomMsgLevel city client code complainant
  complainantHx corporationId corporationName createBy createTime currentDignity defaultd delete_roam deleted department details
  dignity district douPrice endThisDay failReasonType fileName fileType fileUrl filterName first firstRelease flowId from handleType
  hxUsername id industryType internship invoiceStatus isAckRead isLook jobCityName jobSeekerId jobUserId key lat latitude length lon
  longitude lowestMoney mapDetails maxAge maximumMoney mayClose metaInfo minAge mode moneyType monthMoney noLogin num
  otherCorporationIds outPost ownerId page payType positionId postAddress postId postName propType province realPrice recruiterId
  recruiterUserId redEnvelopeCount redpack respondentHx resumeId scence schoolWanted search sex shieldCorporation shieldCorporationId size
  status step street syncDevice tag talentActivity targetId targetType thenEndTime thenStartTime totalFee tradeType type updateBy updateTime
  url userId userName weekNames wokeDetails wokePerformance workGrade`.split(/\s+/),
);

/**
 * Grows for as long as the module lives: a name read once counts as read for later requests to
 * other addresses too.
 */
const reads = new Set<string>();
const input = Input.prototype as unknown as { sent(key: string): unknown };
/**
 * Kept before the prototype is patched, since the replacement still calls it, with the instance as
 * `this`.
 */
const { sent } = input;
input.sent = function (key) {
  reads.add(key);
  return sent.call(this, key);
};

/** Names what the app sends and no operation reads, as the compiler names what is read and never sent. */
export const naming = (fetch: (request: Request) => Promise<Response>) => async (request: Request) => {
  // A body of another type isn't parsed, so just the address's parameters are checked then.
  const isJson = request.headers.get("Content-Type") === "application/json"; // files are sent, too
  const body = isJson && (await request.clone().text());
  const reply = await fetch(request);
  const fields = [...new URL(request.url).searchParams.keys(), ...Object.keys(Object(body && JSON.parse(body)))];
  const unread = fields.filter((name) => !reads.has(name) && !UNREAD.has(name) && !/^\d/.test(name));
  if (unread.length > 0 && (await reply.clone().text()).startsWith('{"code":200'))
    console.error(
      `${request.url}: the back end doesn't read ${unread}. Read it there, or name it in testing/unread.ts.`,
    );
  // Handed on with its body unread, because the check above reads a clone.
  return reply;
};
