import type { Store } from "../store/store.ts";
import { Table } from "../store/table.ts";
import type { World } from "../world.ts";
import { stillOf } from "./videos.ts";

/*
 * Which records name an uploaded file: it is kept for as long as one does. Their addresses are found in the text of whatever is stored,
 * so that a new record or field needs nothing here.
 */
const USES = `
  CREATE TABLE file_uses (file TEXT, record TEXT);
  CREATE INDEX file_uses_by_file ON file_uses (file);
  CREATE INDEX file_uses_by_record ON file_uses (record);
`;

/** What is drawn was never uploaded. */
const ADDRESS = /\/storage\/(?!drawn\/)([\w./-]+)/g;

/** Follows all records but those that only repeat what others hold, and go by themselves. */
export function keepFileUses(world: World, { lists }: Store): void {
  const repeating: unknown[] = [world.answers, world.news, world.account.leaving, world.facts];
  const tables = Object.values(world)
    .flatMap((area): Table<unknown>[] => (area instanceof Table ? [area] : Object.values(area)))
    .filter((table) => !repeating.includes(table));
  const follow = (table: Table<unknown>) => (key: string) => {
    const record = `${table.name}/${key}`;
    const found = [...(JSON.stringify(table.peek(key)) ?? "").matchAll(ADDRESS)];
    const files = new Set(found.flatMap(([, file = ""]) => [file, stillOf(file)]));
    const rows = [...files].map((file) => ({ file, record }));
    lists.replace("file_uses", "record", record, rows);
  };
  // All write into one table, and write anew when its schema changes; a table of records that is new writes by itself.
  const version = USES.replace(/CREATE|\n/g, "");
  lists.keep("files", [
    { schema: USES, written: "", source: [world.facts, () => {}] },
    ...tables.map((table) => ({
      schema: `-- ${table.name}: ${version}\n`,
      written: "",
      source: [table, follow(table)] as const,
      holding: "/storage/",
    })),
  ]);
}

/** Whether a record names the file: any, or one of this table. */
export const isNamed = ({ store }: { store: Store }, file: string, table?: { name: string }): boolean =>
  store
    .select<{ record: string }>("SELECT record FROM file_uses WHERE file = :file", { file })
    .some(({ record }) => !table || record.startsWith(`${table.name}/`));
