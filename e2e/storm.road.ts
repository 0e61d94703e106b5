/*
 * Starts a server of its own and measures how long ten people wait for answers, first in calm and
 * then while other programs flood it. `repeat` drives both the work and the storm and stops at the
 * shared `end`, which has to be set before each phase. At the end no request of the ten may have
 * been refused, and nearly all answers must have come within a limit that grows with the calm
 * times.
 */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { expect, test } from "playwright/test";
import WebSocket from "ws";

/**
 * Milliseconds of storm; the calm phase takes a quarter of it, 2.5 seconds.
 */
const LASTS = 10_000;
/** Nobody waits longer than half a second, which is so many times as long as without the storm: a busy machine needs more for both. */
const LONGEST = 500;
/**
 * With a calm median of 8 ms, 50 times that is 400, so the 500 above holds; with 20 ms the limit
 * becomes 1000.
 */
const TIMES_AS_LONG = 50;
/** A few answers may have to wait, as on any machine that does other things too. */
const NEARLY_ALL = 0.95;

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** A server that nobody else needs. */
async function ownServer() {
  // Port 0 lets the system choose a free one, and the time in the folder name keeps the data of
  // separate runs apart.
  const env = { ...process.env, PORT: "0", LOCAL_DATA: `test-results/storm-${Date.now()}` };
  const server = spawn("node", ["dist-of-tests/server.mjs", "--local"], { env });
  let said = "";
  // Output comes in pieces, so it is gathered until the address has appeared.
  while (!/localhost:\d+/.test(said)) said += (await once(server.stdout, "data"))[0];
  return { server, url: /http:\/\/localhost:\d+/.exec(said)![0] };
}

test("what a few programs ask for keeps nobody else waiting", async () => {
  const { server, url } = await ownServer();
  const ask = async (method: string, path: string, body?: unknown, token = "") => {
    // Each request other than a GET gets a fresh key, so a repeated one is not taken for the one
    // before.
    const headers = { Velmora: token, ...(method !== "GET" && { "Idempotency-Key": crypto.randomUUID() }) };
    const reply = await fetch(`${url}/vl-api${path}`, {
      method,
      headers,
      body: body && JSON.stringify(body),
    } as RequestInit);
    return reply.json();
  };
  // Signing in takes two requests: the first returns `v`, which goes back together with the code
  // from the desk. The pattern takes the first six digits standing alone after the phone number.
  const signIn = async (phone: string, dignity: number) => {
    const { data } = await ask("POST", "/login/phone", { client: "app", dignity, phone });
    const desk = await (await fetch(`${url}/desk?key=${encodeURIComponent(process.env.DESK_KEY!)}`)).text();
    const [, smscode] = new RegExp(`${phone}[\\s\\S]*?\\b(\\d{6})\\b`).exec(desk)!;
    return (await ask("POST", "/login/checkcode", { encryptedData: data.v, smscode })).data as string;
  };
  const people: string[] = [];
  for (let nth = 0; nth < 10; nth++) people.push(await signIn(`1390316010${nth}`, 1));
  const [one, boss] = [await signIn("13903160300", 1), await signIn("13803160001", 2)];
  const { hxUname: bossName } = (await ask("GET", "/user/info", undefined, boss)).data.info;
  const [{ id: publishPostId }] = (await ask("GET", "/post/publishPost/getListByUserIdSort", undefined, boss)).data;
  const { hxUname: name, hxPass: password } = (await ask("GET", "/user/info", undefined, one)).data.info;

  let end = 0;
  // `end` is read anew before every round, so a phase ends once the clock passes it. A step that
  // returns a promise is finished before the pause, and its failure doesn't stop the rounds.
  const repeat = async (wait: number, step: (nth: number) => unknown) => {
    for (let nth = 0; Date.now() < end; nth++) {
      await Promise.resolve(step(nth)).catch(() => {});
      await pause(wait);
    }
  };
  // Logs in and then stops reading, while it goes on sending pings padded with spaces to 60,000
  // characters, which are still valid JSON. The function returns at once, so the storm opens
  // another such line about every second.
  const deaf = () => {
    const line = new WebSocket(`${url.replace("http", "ws")}/im`).on("error", () => {});
    line.on("open", () => {
      line.send(JSON.stringify({ type: "login", name, password }));
      line.pause();
      void repeat(5, () => line.readyState === WebSocket.OPEN && line.send('{"type":"ping"}'.padEnd(60_000)));
    });
  };
  const refused: string[] = [];
  /** How long each answer takes those who go on with their work, the shortest first. */
  const work = async () => {
    const times: number[] = [];
    const atWork = people.map((token, nth) =>
      repeat(300, async () => {
        // Always eleven digits: person 3 at millisecond 42 gets 13600003042. Changing numbers
        // matter because one number gets a single code a minute.
        const phone = `1360000${nth}${String(Date.now() % 1000).padStart(3, "0")}`;
        for (const [path, body] of [
          ["/post/publishPost/getListByHome", { pageNum: 1, key: "经理", search: true }],
          [
            "/message/messageChatDetail",
            { type: "txt", body: { msg: "您好" }, to: [bossName], ext: { publishPostId } },
          ],
          ["/login/phone", { client: "app", dignity: 1, phone }],
        ] as const) {
          const begun = performance.now();
          // A failed request becomes code 0 and so lands in `refused`; otherwise `repeat` would
          // swallow it.
          const { code, msg } = await ask("POST", path, body, token).catch((error) => ({
            code: 0,
            msg: String(error),
          }));
          times.push(performance.now() - begun);
          if (code !== 200) refused.push(`${path}: ${msg}`);
        }
      }),
    );
    await Promise.all(atWork);
    // Without the comparison, numbers would be sorted as text, with 10 before 9.
    return times.sort((a, b) => a - b);
  };
  end = Date.now() + LASTS / 4;
  const calm = await work();
  end = Date.now() + LASTS;
  // Each `repeat` starts as soon as it is called, so the storm is already under way when `work`
  // begins.
  const storm = [
    repeat(200, () => ask("POST", "/login/phone", { client: "app", dignity: 1, phone: "13903160400" })),
    repeat(2, (nth) => ask("POST", "/login/phone", { client: "app", dignity: 1, phone: `137${10_000_000 + nth}` })),
    repeat(50, () => ask("POST", "/post/publishPost/getListByHome", { industryList: Array(100_000).fill(1) }, one)),
    repeat(50, () => ask("POST", "/post/publishPost/getListByHome", { key: `${" ".repeat(900_000)}a` }, one)),
    repeat(1, () =>
      Promise.all(Array.from({ length: 200 }, () => ask("POST", "/post/publishPost/getListByHome", {}, one))),
    ),
    repeat(1, (nth) => ask("GET", "/user/info", undefined, `${nth}${"x".repeat(14_000)}`)),
    repeat(5, () => ask("GET", "/user/set/switchIdentity", undefined, boss)),
    repeat(2, () => ask("POST", "/opinion/add", { type: 1, opinionText: "好".repeat(400) }, one)),
    repeat(2, () => ask("POST", "/pay/createOrder", { productId: 1, payType: 2 }, one)),
    repeat(1000, deaf),
  ];
  // The storm's loops are awaited too, and only the times of the ten workers are kept.
  const [times] = await Promise.all([work(), ...storm]);
  server.kill();
  expect(refused).toEqual([]);
  // The median, which a few slow answers in the calm phase hardly move.
  const asEver = calm[Math.floor(calm.length / 2)]!;
  // Of 200 times this takes the one at index 190, so the nine longer ones don't count.
  expect(times[Math.floor(times.length * NEARLY_ALL)]).toBeLessThan(Math.max(LONGEST, TIMES_AS_LONG * asEver));
});
