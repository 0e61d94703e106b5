/*
 * Takes the key out of the address, as a cookie has it by now. Draws the page anew every two seconds and after each button, but
 * never under somebody's hands: what they have typed elsewhere stays, what they point at stays where it is, and what has just moved
 * all the same takes no clicks yet.
 */

const here = new URLSearchParams(location.search);
here.delete("key");
const address = () => `/desk${here.size > 0 ? `?${here}` : ""}`;
history.replaceState(null, "", address());
const placeOf = (field) => `${field.form.elements.action.value}/${field.name}`;
const isInSight = (one) => one.getBoundingClientRect().bottom > 0 && one.getBoundingClientRect().top < innerHeight;
/**
 * What is to stay where it is: the section that somebody works in, the entry under the mouse, or else one in sight, but for whoever is
 * at the top. A section whose last task is done makes room for the next one: nobody is taken along.
 */
const steadyIn = (fresh, form) => {
  const laterOf = (one) => fresh.querySelector(`#${CSS.escape(one.id)}`);
  const own = form?.closest("section");
  const isDone = own?.querySelector("h2 span") && !laterOf(own)?.querySelector("h2 span");
  return [
    own,
    ...[...document.querySelectorAll("main :hover[id]")].reverse(),
    ...(scrollY > 0 ? document.querySelectorAll("article[id]") : []),
  ]
    .filter((one) => one && isInSight(one) && !(isDone && own.contains(one)))
    .map((one) => [one, laterOf(one)])
    .find(([, later]) => later);
};
/** Long texts, which somebody may have read halfway. */
const framesIn = (main) =>
  [...main.querySelectorAll("article")].flatMap((entry) =>
    [...entry.querySelectorAll("blockquote")].map((frame, nth) => [`${entry.id}/${nth}`, frame]),
  );
const draw = (page, form, isSent) => {
  const main = document.querySelector("main");
  const fresh = new DOMParser().parseFromString(page, "text/html").querySelector("main");
  for (const { id } of main.querySelectorAll("details[open]"))
    fresh.querySelector(`#${CSS.escape(id)}`)?.setAttribute("open", "");
  if (!isSent && fresh.innerHTML === main.innerHTML) return;
  const fieldsOf = (one) => [...one.querySelectorAll("[method=post] :is([name=text], [name=choice])")];
  const typed = new Map(fieldsOf(main).map((field) => [placeOf(field), field]));
  for (const field of fieldsOf(fresh)) {
    const known = typed.get(placeOf(field));
    if (known && !(isSent && known.form === form)) field.value = known.value;
    if (field.selectedIndex < 0) field.selectedIndex = 0; // that choice is gone
  }
  const [before, later] = steadyIn(fresh, form) ?? [];
  const top = before?.getBoundingClientRect().top;
  const read = new Map(framesIn(main).map(([place, frame]) => [place, frame.scrollTop]));
  main.replaceWith(fresh);
  for (const [place, frame] of framesIn(fresh)) frame.scrollTop = read.get(place) ?? 0;
  if (later) scrollBy(0, later.getBoundingClientRect().top - top);
};
/** Somebody who has copied a number goes on to pay by it: the page goes on, too. It stays marked until something changes. */
let isCopied = false;
document.addEventListener("copy", () => (isCopied = true));
document.addEventListener("selectionchange", () => (isCopied = false));
let isSending = false;
const busy = () =>
  isSending ||
  document.hidden ||
  !document.activeElement.matches("body, summary") ||
  (!isCopied && String(getSelection()));
/** A dead line never says that it is: after 20 seconds the answer counts as lost. Old browsers wait on. */
const ask = (options) => fetch(address(), { ...options, signal: AbortSignal.timeout?.(20_000) });
const look = async (asking) => {
  if (busy() && !asking) return;
  const from = address();
  const page = await ask()
    .then((answer) => answer.ok && answer.text())
    .catch(() => null);
  document.body.classList.toggle("lost", !page);
  if (page && from === address() && (asking || !busy())) draw(page, asking);
};
setInterval(look, 2000);
const send = (fields) =>
  ask({ method: "POST", body: new URLSearchParams(fields) })
    .then(async (answer) => (answer.redirected ? { page: await answer.text() } : answer.json()))
    .catch(() => ({ msg: "没有收到服务器的回复：操作可能已经成功，请看过再操作" }));
document.addEventListener("submit", async (event) => {
  event.preventDefault();
  document.activeElement.blur(); // or the page would wait for it
  const form = event.target;
  if (form.method === "get") {
    const { name, value } = form.querySelector("[type=search]");
    value.trim() ? here.set(name, value.trim()) : here.delete(name);
    history.replaceState(null, "", address());
    return look(form);
  }
  if (isSending) return;
  isSending = true;
  const fields = [...new FormData(form)];
  let reply = await send([...fields, ["asks", 1]]);
  const { question } = reply.data ?? {};
  if (question) reply = confirm(question) ? await send(fields) : null;
  isSending = false;
  if (!reply) return;
  if (reply.page) return draw(reply.page, form, true);
  alert(reply.msg);
  await look(form); // what has changed meanwhile is there to be read
});
