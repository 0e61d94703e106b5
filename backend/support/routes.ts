/*
 * Answers help questions, takes users' feedback and gives it back to them with any reply, and
 * lists it on the operator's desk. Both sides share the `opinions` table: a new row has
 * `responseTime` null, which is what makes it wait, and a reply fills that in and notifies the
 * user. Setup also adds the complaint desk and mounts the complaint and notice routes. It pushes
 * onto lists that belong to the backend, so a second call with the same backend would register the
 * desk and the deletion handler twice.
 */
import { NoticeType } from "../../src/shared/codes.ts";
import { feedbackType } from "../../src/shared/feedback_types.ts";
import { joined, ours, say } from "../../src/shared/sentence.ts";
import { canBindWechat, phoneOrRefuse } from "../account/accounts.ts";
import { Api } from "../contract.ts";
import { goesBy, peopleNamed, whoIs } from "../desk/named.ts";
import { read } from "../input.ts";
import { type Backend, caller, ok, refuse } from "../kit.ts";
import { countedAs } from "../rate_limits.ts";
import { claimFile } from "../storage/addresses.ts";
import { newestOnly } from "../store/newest.ts";
import { complaintRoutes } from "./complaints.ts";
import { contactsOf, serviceIn } from "./contacts.ts";
import { noticeRoutes, notify } from "./notices.ts";
import { BINDING_WECHAT, HELP } from "./questions.ts";
import { addComplaintDesk } from "./verdicts.ts";
import { MOST_RECORDS } from "./world.ts";

/** Feedback that is searched, beside what waits: the newest. */
const MOST_SOUGHT = 1_000;

export function supportRoutes(backend: Backend): Api {
  const { clock, nextId } = backend;
  const { opinions } = backend.world.support;
  const dropOld = newestOnly(opinions, "userId", MOST_RECORDS);
  backend.onAccountDeleted.push(({ id }) => backend.store.clear(opinions, "userId", id));
  const api = new Api();

  api.get("/system/customerServiceHelpType/info", async (c) => {
    const typeId = (await read(c)).int("typeId", 1);
    // Type ids count from 1 and `HELP` from 0; an id beyond the list gives no questions rather
    // than an error.
    const questions = HELP[typeId - 1]?.questions ?? [];
    const asked = questions.filter(([question]) => question !== BINDING_WECHAT || canBindWechat(backend));
    // The ids of the contents are built from the type and the place after filtering: the first
    // question of type 2 is 2 * 100 + 0 + 1 = 201. Where the WeChat question is left out, those
    // behind it move up by one, so an id is no lasting key.
    return ok({
      types: HELP.map(({ name }, index) => ({ id: index + 1, name })),
      contents: asked.map(([question, answer], index) => ({
        id: typeId * 100 + index + 1,
        typeId,
        question,
        answer: answer.replace("{service}", serviceIn(backend)),
      })),
      ...(await contactsOf(backend)),
    });
  });

  api.post("/opinion/add", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    const type = input.int("type");
    if (!feedbackType(type)) refuse("请选择反馈类型");
    const opinionText = input.lines("opinionText", "");
    if (opinionText === "") refuse("内容不能为空!");
    const pictures = input.texts("pictureUrl").map((address) => claimFile(backend, me, address));
    if (pictures.length > 4) refuse("最多上传4张照片");
    const phoneNumber = input.text("phoneNumber", "");
    // Taken only after the checks above, so that a form refused by them doesn't use up the
    // allowance.
    backend.limits.records.take(`opinions ${countedAs(me.account)}`);
    const id = nextId();
    opinions.set(id, {
      id,
      userId: me.account.id,
      type,
      opinionText,
      pictureUrl: pictures.length > 0 ? pictures.join(",") : null,
      phoneNumber: phoneNumber && phoneOrRefuse(phoneNumber),
      createTime: clock.stamp(),
      updateTime: clock.stamp(),
      response: null,
      responseTime: null,
      at: clock.now(),
    });
    // Has to follow the insert, so that the new row is among those counted against `MOST_RECORDS`.
    dropOld(me.account.id);
    return ok();
  });

  api.get("/opinion/get", (c) => {
    const { account } = caller(backend, c);
    // Turned round, so that the user gets the oldest first. `at` is taken out below, as
    // `createTime` already tells the moment.
    const mine = opinions.peekNewest("userId", account.id).reverse();
    return ok(mine.map(({ at: _, ...opinion }) => opinion));
  });

  // Shared by the preview and the final run, so an empty reply is refused in both.
  const written = (text: string) => ours(text || refuse("请填写回复内容"));

  /** Search, also for what was answered. */
  const find = (sought: string) => {
    const { accounts } = backend.world.account;
    // Rows of people whose name or number matches are kept as they are; the filter below tests the
    // rest by the phone number left with the feedback, or by the account.
    const theirs = new Set(peopleNamed(backend, sought).flatMap(({ id }) => opinions.peekNewest("userId", id)));
    const waiting = opinions.peekWhere("responseTime", null);
    // A set keeps the first place of a row, so what waits stays on top even if it is also found by
    // name or among the newest.
    const all = new Set([...waiting, ...[...theirs].reverse(), ...opinions.newest(MOST_SOUGHT)]);
    // Brings the accounts in one call, before the filter peeks at them one by one and relies on
    // each being there.
    accounts.bring([...all].map(({ userId }) => userId));
    return [...all].filter(
      (one) => theirs.has(one) || one.phoneNumber.includes(sought) || goesBy(accounts.peek(one.userId)!, sought),
    );
  };

  // A list entry needs just these three fields, the same as in the table's index on
  // `responseTime`; `read` below fetches the whole row when an entry is opened.
  const waiting = () => opinions.pickWhere(["id", "userId", "responseTime"], "responseTime", null);
  backend.desk.push({
    id: "feedback",
    title: "等待回复的反馈",
    empty: "没有等待回复的反馈",
    seeks: "手机号或姓名",
    entries: (sought = "") =>
      (sought ? find(sought) : waiting()).map(({ id, userId, responseTime }) => ({
        id: String(id),
        by: userId,
        waits: responseTime === null,
        read: () => {
          const opinion = opinions.peek(id)!;
          const { type, opinionText, pictureUrl, phoneNumber, response } = opinion;
          const account = backend.world.account.accounts.peek(userId)!;
          return {
            at: opinion.at,
            title: joined(
              [ours(feedbackType(type)?.name ?? ""), whoIs(account), response !== null && say`已回复`],
              " · ",
            ),
            facts: [
              phoneNumber !== "" && phoneNumber !== account.phone && say`联系电话 ${ours(phoneNumber)}`,
              response !== null && say`回复：${ours(response)}`,
            ],
            quotes: [{ whose: say`反馈`, words: opinionText, files: pictureUrl?.split(",") }],
            actions: [
              {
                label: "回复",
                hint: "回复内容",
                isFinal: true,
                preview: written,
                run: (text) => {
                  const response = written(text);
                  const now = clock.stamp();
                  // With `responseTime` set, the row no longer matches `waiting`, though a search
                  // still finds it. A further reply replaces the earlier one.
                  opinions.set(opinion.id, { ...opinion, response, responseTime: now, updateTime: now });
                  notify(backend, opinion.userId, {
                    type: NoticeType.system,
                    title: say`意见反馈已回复`,
                    content: response,
                  });
                },
              },
            ],
          };
        },
      })),
  });

  addComplaintDesk(backend);
  for (const routes of [complaintRoutes, noticeRoutes]) api.route("/", routes(backend));
  return api;
}
