import { useMemo } from 'react';
import { map, type Observable } from 'rxjs';
import { usePagedResult } from '@/component/list/usePagedList';
import { type Data, toPageCursor, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { knownEntries } from '@/network/answer/knownEntries';
import { queries } from '@/network/query/queries';
import { usePages } from '@/network/query/useQuery';
import { hosts, omitEmptyFields, queryWithOptionalAuth } from '@/network/request/requests';
import { uniqueBy } from '@/network/values';
import { type FeedItem, parseOrderFeedDiscoverData } from './feedItem';
import { type CopyFeedSort, getCopyFeedsFromCache, saveFeedsFirstPageData } from './lastFeed';
import { clearLiveFigures } from './liveFigures';

const pageSize = 20;
const feedsKey = ['community', 'discover'];

interface Page {
  items: FeedItem[];
  /** Token of the next page. Undefined on the last one. */
  next?: string;
}

const itemsIn = (list: readonly Data[]) => list.flatMap((entry) => parseOrderFeedDiscoverData(entry) ?? []);

const queryFeed = (sort: CopyFeedSort, page_token?: string): Observable<Page> =>
  queryWithOptionalAuth(`${hosts().kolFApi}/discover_feed`, {
    sort,
    limit: pageSize,
    ...omitEmptyFields({ page_token }),
  }).pipe(
    map((response) => {
      const entries = toRecordList(toRecordOrEmpty(response).list);
      if (!page_token) saveFeedsFirstPageData(sort, entries);
      return {
        // Fails if the first page (`!page_token`) contains only unknown entries.
        items: knownEntries(entries, parseOrderFeedDiscoverData, !page_token),
        next: toPageCursor(toRecordOrEmpty(response).next_page_token),
      };
    }),
  );

const keyOf = ({ key }: FeedItem) => key;

/** Entries of a feed. Until the first page has loaded, and after errors, they are those of the last visit. */
export const useCopyFeeds = (sort: CopyFeedSort, isVisible: boolean) => {
  const pages = usePages<Page, string | undefined>({
    key: [...feedsKey, sort],
    queryFn: (token) => queryFeed(sort, token),
    initialPageParam: undefined,
    getNextPageParam: ({ next }) => next || undefined,
    enabled: isVisible,
    // Reloading would lose the scroll position when the user returns from a bot.
    staleTime: Infinity,
  });
  const { data } = pages;
  const cachedItems = useMemo(() => uniqueBy(itemsIn(getCopyFeedsFromCache(sort)), keyOf), [sort]);
  const items = useMemo(
    () =>
      data &&
      uniqueBy(
        data.flatMap(({ items: pageItems }) => pageItems),
        keyOf,
      ),
    [data],
  );
  return {
    ...usePagedResult(pages, items ?? (cachedItems.length ? cachedItems : undefined)),
    isFromCache: !items && cachedItems.length > 0,
  };
};

export const refreshCopyFeeds = async () => {
  await queries.restart(feedsKey);
  // The reloaded feed has newer figures than the live updates received so far.
  clearLiveFigures();
};
