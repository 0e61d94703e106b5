import Database from "libsql";

/** The tables and views that SQL makes. */
export const tablesIn = (schema: string) => [...schema.matchAll(/CREATE (?:VIRTUAL )?(TABLE|VIEW) (\w+)/g)];

/** The columns of a table, each in the words that add it, and its indexes. */
function partsOf(db: Database.Database, table: string): [columns: string[], indexes: string[]] {
  const words = `name, type, iif(pk, 'PRIMARY KEY', NULL), iif("notnull", 'NOT NULL', NULL), 'DEFAULT ' || dflt_value`;
  const columns = `SELECT concat_ws(' ', ${words}) FROM pragma_table_info(:table)`;
  const indexes = "SELECT sql FROM sqlite_master WHERE tbl_name = :table AND type = 'index' AND sql <> ''";
  const read = (sql: string) => db.prepare(sql).pluck().all({ table }) as string[];
  return [read(columns), read(indexes)];
}

const without = (all: string[], others: string[]) => all.filter((one) => !others.includes(one));

/**
 * Gives the tables that stand the columns, indexes and views that are new in their schema, and leaves their rows as they are. Returns
 * false, and does nothing, where more has changed than that, or nothing.
 */
export function extend(db: Database.Database, schema: string): boolean {
  const wanted = new Database(":memory:");
  wanted.exec(schema);
  const changes: string[] = [];
  for (const [text, kind, table = ""] of tablesIn(schema)) {
    if (kind === "VIEW") continue;
    const [[columns, indexes], [allColumns, allIndexes]] = [partsOf(db, table), partsOf(wanted, table)];
    const added = without(allColumns, columns);
    const isOther = columns.length === 0 || without(columns, allColumns).length > 0 || text.includes("VIRTUAL");
    if (isOther || added.some((one) => /PRIMARY KEY|NOT NULL$/.test(one))) return false;
    changes.push(
      ...without(indexes, allIndexes).map((one) => `DROP INDEX ${/INDEX (\w+)/.exec(one)![1]}`),
      ...added.map((one) => `ALTER TABLE ${table} ADD COLUMN ${one}`),
      ...without(allIndexes, indexes),
    );
  }
  if (changes.length === 0) return false;
  for (const [, kind, view] of tablesIn(schema)) if (kind === "VIEW") changes.unshift(`DROP VIEW IF EXISTS ${view}`);
  db.exec([...changes, ...(schema.match(/CREATE VIEW [^;]+/g) ?? [])].join(";"));
  return true;
}
