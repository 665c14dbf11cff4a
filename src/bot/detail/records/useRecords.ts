import type { UseQueryResult } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useMemo } from 'react';
import { map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { recordsKeyOf } from '@/bot/change/changeBot';
import { botOrders } from '@/bot/live/botOrders';
import { usePagedResult } from '@/component/list/usePagedList';
import { toast } from '@/component/toast/toast';
import { usePages, useQuery } from '@/network/query/useQuery';
import { newRecordsOf, type RefreshedPage, recordsById } from './mergedRecords';
import type { RecordPage } from './recordPage';

interface RecordsQuery<Item> {
  botId: string;
  /** Published bots have fewer records than the user's own. */
  isPublished?: boolean;
  /** Hidden lists send no requests. */
  isVisible: boolean;
  /** Cache key of the list within the records of its bot. */
  name: readonly unknown[];
  /** Loads a page. The first one has no token. */
  queryFn: (token?: string) => Observable<RecordPage<Item>>;
  /** The id must not change when a record is updated, such as a purchase after its sale. */
  idOf: (record: Item) => string;
}

/**
 * History of a bot, latest first, loaded by pages. After an update of the bot, only the first page is loaded again and merged, so
 * that the user keeps the scroll position.
 */
export const useRecords = <Item>({
  botId,
  isPublished = false,
  isVisible,
  name,
  queryFn,
  idOf,
}: RecordsQuery<Item>) => {
  const key = [...recordsKeyOf(botId), isPublished, ...name];
  const fetchWithTime = (token?: string) =>
    queryFn(token).pipe(map((page) => ({ ...page, loadedAt: Date.now() })));
  const pages = usePages({
    key,
    queryFn: (token: string) => fetchWithTime(token || undefined),
    initialPageParam: '',
    getNextPageParam: ({ next }) => next || undefined,
    enabled: isVisible,
  });
  const { data } = pages;
  // The first page as it is after an update of the bot. Only `refreshFirstPage` below requests it.
  const firstPageQuery: UseQueryResult<RefreshedPage<Item>, unknown> = useQuery({
    key: [...key, 'latest'],
    queryFn: () =>
      fetchWithTime().pipe(
        map((page): RefreshedPage<Item> => ({
          ...page,
          // New records can push those of the last refresh to the second page, which isn't loaded again. So each refresh also keeps
          // the earlier ones: here, `firstPageQuery.data` is still the result of the last refresh.
          earlier: newRecordsOf(firstPageQuery.data, data, idOf),
        })),
      ),
    enabled: false,
  });
  const refreshedPage = firstPageQuery.data;
  const { list, keys } = useMemo(() => {
    // Records of the refreshed page come first, and replace those with the same id.
    const byId = data && recordsById([{ records: newRecordsOf(refreshedPage, data, idOf) }, ...data], idOf);
    return {
      list: byId && [...byId.values()],
      keys: new Map([...(byId ?? [])].map(([id, record]) => [record, id])),
    };
  }, [data, refreshedPage, idOf]);

  const refreshFirstPage = useEffectEvent(async () => {
    if (!list) return;
    const knownIds = new Set(list.map(idOf));
    // `cancelRefetch: false`: uses the response of a request that is already running.
    const { data: firstPage } = await firstPageQuery.refetch({ cancelRefetch: false });
    // If the new first page contains no known record, some are missing between them.
    const hasGap =
      knownIds.size > 0 && firstPage && !firstPage.records.some((record) => knownIds.has(idOf(record)));
    if (hasGap) await pages.refetch();
  });
  useEffect(
    () => (isVisible ? botOrders.follow(botId, () => void refreshFirstPage()) : undefined),
    [botId, isVisible],
  );

  return {
    ...usePagedResult(pages, list),
    /** Unique key of a record in the list: equal ids have a suffix. */
    keyOf: (record: Item) => keys.get(record) ?? idOf(record),
    refresh: () =>
      pages
        .refetch()
        .then(({ isError }) =>
          toast($st(isError ? 'drop_refresh_status_failed' : 'drop_refresh_status_success')),
        ),
  };
};
