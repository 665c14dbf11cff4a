import { type Observable, tap } from 'rxjs';

export const PaginationAutoFetchMoreScene = { TransactionList: 'TransactionList' } as const;
type Scene = keyof typeof PaginationAutoFetchMoreScene;

const scenes: Record<Scene, { size: number; tokenField: string; listField: string }> = {
  TransactionList: { size: 10, tokenField: 'nextPageToken', listField: 'pairedOrderList' },
};
/** Short pages in a row that are followed by the next one without being asked. */
const mostInARow = 5;
const counts = new Map<Scene, number>();

/** Lets a list ask for its next page by itself when a page came back too short to fill the screen. */
export const paginationAutoFetchMore = <Page extends object>(
  pages: Observable<Page>,
  {
    scene,
    fetchedItemCount = 0,
    delayLoadMoreTime = 0,
    loadMore,
    customLimit,
  }: {
    scene: Scene;
    fetchedItemCount?: number;
    delayLoadMoreTime?: number;
    loadMore: () => void;
    customLimit?: number;
  },
): Observable<Page> =>
  pages.pipe(
    tap((page) => {
      const { size, tokenField, listField } = scenes[scene];
      const fields = new Map<string, unknown>(Object.entries(page));
      const list = fields.get(listField);
      if (!Array.isArray(list)) throw new Error(`${listField} is not found in the response`);
      const count = counts.get(scene) ?? 0;
      const isShort = fetchedItemCount + list.length < (customLimit ?? size);
      if (fields.get(tokenField) && isShort && count < mostInARow) {
        counts.set(scene, count + 1);
        setTimeout(loadMore, delayLoadMoreTime);
      } else counts.delete(scene);
    }),
  );
