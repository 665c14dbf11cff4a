import type { RecordPage } from './recordPage';

// The history of a bot is loaded by pages, latest records first. When the bot changes, only the first page is loaded again. These
// functions merge it with the others.

/** The first page, loaded again after the others. */
export interface RefreshedPage<Item> extends RecordPage<Item> {
  loadedAt: number;
  /**
   * Records from earlier refreshes. Later ones can push them from the first page to the second, which isn't loaded again, so they
   * would be missing in the list.
   */
  earlier: readonly Item[];
}

/**
 * Merges pages into a map of records by id. If several pages contain a record, the first of them applies, so pass the latest page
 * first. Equal ids on the same page are different records, such as payments without a time, and get a suffix.
 */
const recordsById = <Item>(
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

/** Records from all refreshes of the first page. Empty if the pages were loaded after the last refresh. */
const refreshedRecordsOf = <Item>(
  refreshedPage: RefreshedPage<Item> | undefined,
  pages: readonly { loadedAt: number }[] | undefined,
  idOf: (record: Item) => string,
): Item[] => {
  const pagesLoadedAt = pages?.[0]?.loadedAt ?? 0;
  if (!refreshedPage || refreshedPage.loadedAt <= pagesLoadedAt) return [];
  return [...recordsById([refreshedPage, { records: refreshedPage.earlier }], idOf).values()];
};

/** Merges the loaded pages with the refreshes of the first one, which replace older versions of the same records. */
export const mergeRecords = <Item>(
  refreshedPage: RefreshedPage<Item> | undefined,
  pages: readonly (RecordPage<Item> & { loadedAt: number })[] | undefined,
  idOf: (record: Item) => string,
) => {
  const refreshedRecords = refreshedRecordsOf(refreshedPage, pages, idOf);
  const merged = pages && recordsById([{ records: refreshedRecords }, ...pages], idOf);
  return {
    refreshedRecords,
    /** Undefined while the pages are loading. */
    list: merged && [...merged.values()],
    /** Unique key of each record. */
    keys: new Map([...(merged ?? [])].map(([key, record]) => [record, key])),
  };
};
