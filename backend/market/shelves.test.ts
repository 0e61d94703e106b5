/*
 * Checks that the market's lists keep up with their tables. After every change, the lists that
 * have lived through it are compared with lists built afresh from the same world, both when the
 * change is kept and when it is taken back.
 */
import { expect, test } from "vitest";
import { Random } from "../random.ts";
import { newBackend } from "../testing.ts";
import { marketShelves, shelf } from "./shelves.ts";
import { noViews } from "./world.ts";

test("lists know everybody and everything as it is, whatever has changed or was taken back", async () => {
  const { world, store, shelves } = newBackend();
  const { accounts } = world.account;
  const { posts, companies, resumes, views } = world.market;
  const random = new Random(3);
  // Reads eight lists as sorted JSON, so that only their content counts and not their order.
  const known = ({ openings, seekers, ...others }: ReturnType<typeof marketShelves>) => {
    const posts = [openings.on(shelf.trade(10101)), openings.onShortest(shelf.letters("新")), openings.on()];
    const people = [seekers.on(shelf.field(10101)), seekers.on(), others.collectors.on(shelf.post(1))];
    return [...posts, ...people, others.companies.on(), others.mails.on()].map((found) =>
      found.map((one) => JSON.stringify(one)).sort(),
    );
  };
  for (const { id, category } of posts.look())
    if (id % 10 > 0 && shelf.trade(category) !== shelf.trade(10101)) posts.delete(id); // a small town shows as much
  // Reads all lists before the first change, so that they have something to keep up to date.
  known(shelves);
  // Picks anew on each call, from what the list holds at that moment.
  const post = () => posts.get(random.pick(shelves.openings.on(shelf.trade(10101))).post.id)!;
  const seeker = () => random.pick(shelves.seekers.on(shelf.field(10101))).id;
  const [viewer] = views.entries()[0]!;
  const changes = [
    () => (post().title = "新"),
    () => (companies.get(post().companyId)!.name = "新"),
    () => (accounts.get(post().belonger)!.email = "hr@new.example"),
    () => (accounts.get(post().belonger)!.recruiter!.disabledAt = 1),
    () => accounts.delete(post().belonger),
    () => posts.set(1, { ...post(), id: 1, title: "新" }),
    () => (accounts.get(seeker())!.nickName = "新"),
    () => (resumes.get(seeker())!.expectations = []),
    () => resumes.delete(seeker()),
    () => (views.get(viewer)!.collected.posts[1] = { at: 1 }),
    () => views.delete(viewer),
    () => (views.set(seeker(), noViews()).shielded[1001] = { at: 1 }),
  ];
  // First every change is undone, then every one stays, and those that stay pile up.
  for (const isKept of [false, true]) {
    for (const change of changes) {
      await store.turn(() => {
        change();
        // Reading within the turn lets the lists take in a change that may yet be undone, and then
        // has to vanish from them too.
        known(shelves); // a list that is asked for meanwhile
        return isKept;
      });
      expect(known(shelves), `${change}, ${isKept ? "kept" : "taken back"}`).toEqual(known(marketShelves(world)));
    }
  }
});
