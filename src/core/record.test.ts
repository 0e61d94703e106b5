/*
 * Checks that record classes turn JSON into typed objects and back without losing anything they
 * declare. Small models are read with `fromJson`, copied with `with` and written with `writeJson`
 * or `toJson`, while a table runs single kinds on their own. The last group starts from raw text,
 * since integers too long for a number have to be caught by `readJson` before a record sees them.
 */
import { describe, expect, it } from "vitest";
import { plainText, readJson, writeJson } from "./json";
import {
  anyText,
  bool,
  decimal,
  id,
  int,
  json,
  type Kind,
  list,
  nested,
  optional,
  or,
  type Reader,
  type RecordMethods,
  record,
  recordEvents,
  required,
  text,
} from "./record";

class Label extends record({ id: int, name: text }) {}
class Post extends record({
  id: id,
  title: text,
  collected: or(int, () => 0),
  labels: or(list(nested(() => Label)), () => []),
  note: optional(text),
}) {
  get isCollected() {
    return this.collected === 1;
  }
}
interface Tree {
  name: string | null;
  children: Tree[] | null;
}
/**
 * The arrow function puts off looking up `Branch` until an entry is read: the fields are built
 * before the class exists, so naming it directly would throw.
 */
class Branch extends record({
  name: text,
  children: list(nested((): Reader<Tree & RecordMethods<Tree>> => Branch)),
}) {}

describe("records", () => {
  it("are read, changed by copying, and written", () => {
    const sent = { id: 7, title: "厨师", labels: [{ id: 1, name: "包住" }], unknown: true };
    const post = Post.fromJson(sent);
    expect([post instanceof Post, post.isCollected, post.labels[0]!.name]).toEqual([true, false, "包住"]);
    // `with` builds the copy through `this.constructor`, so it keeps the getter of `Post`, and
    // `post` itself stays at 0.
    const shown = post.with({ collected: 1 });
    expect([shown instanceof Post, shown.isCollected, post.isCollected]).toEqual([true, true, false]);
    // Only declared fields are read, so `unknown` is gone; `note` is null, which `optional` writes
    // as undefined, so its key is missing too.
    expect(writeJson(shown)).toBe(`{"id":7,"title":"厨师","collected":1,"labels":[{"id":1,"name":"包住"}]}`);
    expect(writeJson(new Post())).toBe(`{"id":null,"title":null,"collected":0,"labels":[]}`);
    // The default comes from a function that runs for each instance, so two posts don't share one
    // array.
    expect(new Post().labels).not.toBe(new Post().labels);
  });

  it("may hold their own kind", () => {
    const sent = { name: "a", children: [{ name: "b", children: null }] };
    expect(Branch.fromJson(sent).toJson()).toEqual(sent);
  });

  // In `[1, null, "x", 2]` the null counts as a gap and "x" throws; both are dropped, which leaves
  // `[1, 2]`. `or` replaces only a missing value, so "x" still throws there.
  it.each<[string, Kind<unknown>, unknown, unknown]>([
    ["int", int, 3.9, 3],
    ["int", int, "3", TypeError],
    ["decimal", decimal, 3.9, 3.9],
    ["text", text, 3, TypeError],
    ["anyText", anyText, 3, "3"],
    ["anyText", anyText, { a: 1 }, '{"a":1}'],
    ["bool", bool, 1, TypeError],
    ["id", id, "7", TypeError],
    ["json", json, [null], [null]],
    ["list", list(int), { 0: 1 }, TypeError],
    ["list", list(int), [1, null, "x", 2], [1, 2]],
    ["nested", nested(() => Label), [], TypeError],
    ["or", or(int, () => 5), null, 5],
    ["or", or(int, () => 5), "x", TypeError],
  ])("%s reads strictly", (_, kind, sent, expected) => {
    if (expected === TypeError) expect(() => kind.read(sent)).toThrow(TypeError);
    else expect(kind.read(sent)).toEqual(expected);
  });

  it("say which field was wrong, but not what it held", () => {
    const error = "Post.title: a text was expected, not a number";
    expect(() => Post.fromJson({ title: 13800000000 })).toThrow(error);
  });

  it("leave out an entry of a list that can't be read, and say why", () => {
    const told: unknown[] = [];
    recordEvents.leftOut = (error) => told.push(String(error));
    const post = Post.fromJson({ labels: [{ name: 13800000000 }, { name: "包住" }] });
    expect(post.labels.map(({ name }) => name)).toEqual(["包住"]);
    // The message starts at `Label`, not `Post`: the list catches the error of an entry before the
    // outer record could put its own name in front.
    expect(told).toEqual(["TypeError: Label.name: a text was expected, not a number"]);
  });

  it("take no more of a list than a phone can draw", () => {
    expect(Post.fromJson({ labels: Array(50_000).fill({ name: "包住" }) }).labels).toHaveLength(1000);
  });

  it("are strict when they are read, and blank when the app makes one", () => {
    class Title extends record({ id: required(int, 0), name: required(text, "") }) {}
    expect(new Title().toJson()).toEqual({ id: 0, name: "" });
    expect(() => Title.fromJson({ id: 1 })).toThrow("Title.name");
  });
});

describe("long numbers", () => {
  it.each([
    ['{"id":9007199254740993}', "9007199254740993"],
    ['{"id":-9223372036854775808}', "-9223372036854775808"],
    ['{"id":9007199254740991}', "9007199254740991"],
    ['{"id":12}', "12"],
  ])("%s is an id, exact both ways", (sent, digits) => {
    const label = class extends record({ id }) {}.fromJson(readJson(sent));
    expect(plainText(label.id)).toBe(digits);
    expect(writeJson(label)).toBe(sent);
  });

  it.each([
    '{"a":39.98765432109876543,"b":1.2345678901234567e-7,"c":[12345678901234567890]}',
    '{"a":"订单 12345678901234567890","b":"\\"12345678901234567890","c":"\\\\"}',
  ])("leave everything else as it was: %s", (sent) => {
    // In the first sample `c` holds an integer that `JSON.parse` would round, so it is set aside
    // and only the rest compared.
    const { c: _, ...read } = readJson(sent) as Record<string, unknown>;
    const { c: __, ...plain } = JSON.parse(sent);
    expect(read).toEqual(plain);
  });

  it("also count as numbers and texts", () => {
    const { n } = readJson('{"n":12345678901234567168}') as { n: unknown };
    expect([BigInt(int.read(n)!), anyText.read(n), anyText.read([n])]).toEqual([
      12345678901234567168n,
      "12345678901234567168",
      "[12345678901234567168]",
    ]);
    // A long number is a marked string underneath, so `text` has to refuse it explicitly.
    expect(() => text.read(n)).toThrow(TypeError);
  });
});
