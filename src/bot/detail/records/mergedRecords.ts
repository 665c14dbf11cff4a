import type { RecordPage } from './recordPage';

// The history of a bot is loaded by pages, latest records first. When the bot changes, `useRecords` only loads the first page
// again, and merges it with the others by these functions.

/** The first page, loaded again after the others. */
export interface RefreshedPage<Item> extends RecordPage<Item> {
  loadedAt: number;
  /** New records of earlier refreshes, which may have moved to the second page since. */
  earlier: readonly Item[];
}

/**
 * Merges pages into a map of records by id. If several pages contain a record, the first of them applies, so pass the latest page
 * first. Equal ids on the same page are different records, such as payments without a time, and get a suffix.
 */
export const recordsById = <Item>(
  pages: readonly Pick<RecordPage<Item>, 'records'>[],
  idOf: (record: Item) => string,
): ReadonlyMap<string, Item> => {
  const byId = new Map<string, Item>();
  for (const { records } of pages) {
    const idCounts = new Map<string, number>();
    for (const record of records) {
      const name = idOf(record);
      const duplicates = idCounts.get(name) ?? 0;
      idCounts.set(name, duplicates + 1);
      const id = duplicates ? `${name}#${duplicates}` : name;
      if (!byId.has(id)) byId.set(id, record);
    }
  }
  return byId;
};

/** Records that were added since the pages were loaded. */
export const newRecordsOf = <Item>(
  refreshedPage: RefreshedPage<Item> | undefined,
  pages: readonly { loadedAt: number }[] | undefined,
  idOf: (record: Item) => string,
): Item[] => {
  // Pages that were loaded later contain these records themselves.
  const isNewer = refreshedPage !== undefined && refreshedPage.loadedAt > (pages?.[0]?.loadedAt ?? 0);
  return isNewer ? [...recordsById([refreshedPage, { records: refreshedPage.earlier }], idOf).values()] : [];
};
