import type { UseQueryResult } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useMemo } from 'react';
import { map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { recordsKeyOf } from '@/bot/change/changeBot';
import { botOrders } from '@/bot/live/botOrders';
import { usePagedResult } from '@/component/list/usePagedList';
import { toast } from '@/component/toast/toast';
import { usePages, useQuery } from '@/network/query/useQuery';
import { mergeRecords, type RefreshedPage } from './mergedRecords';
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
  /** The id must not change when a record is updated, such as a purchase after its sale. Different records can have equal ids. */
  idOf: (record: Item) => string;
}

/**
 * History of a bot, latest first. The list is merged from two queries:
 *
 * - `pages`: loaded while the user scrolls.
 * - `firstPageQuery`: only the first page, loaded again after each update of the bot, so that the user keeps the scroll position.
 *
 * A record in both is listed once, as the latest refresh has returned it. If `pages` is loaded again later, it contains all
 * records, and earlier refreshes are ignored.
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
  const firstPageQuery: UseQueryResult<RefreshedPage<Item>, unknown> = useQuery({
    key: [...key, 'latest'],
    queryFn: () =>
      fetchWithTime().pipe(
        // Runs on a refresh: `refreshedRecords` below then contains the records of the previous ones.
        map((page): RefreshedPage<Item> => ({ ...page, earlier: refreshedRecords })),
      ),
    // Only `refreshFirstPage` below sends this request.
    enabled: false,
  });
  const refreshedPage = firstPageQuery.data;
  const { refreshedRecords, list, keys } = useMemo(
    () => mergeRecords(refreshedPage, data, idOf),
    [data, refreshedPage, idOf],
  );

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
    /** Unique key of a record in the list. Two records with the id "5" get the keys "5" and "5#1". */
    keyOf: (record: Item) => keys.get(record) ?? idOf(record),
    refresh: () =>
      pages
        .refetch()
        .then(({ isError }) =>
          toast($st(isError ? 'drop_refresh_status_failed' : 'drop_refresh_status_success')),
        ),
  };
};
