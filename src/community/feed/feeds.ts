import { map, type Observable } from 'rxjs';
import { useMemo } from 'react';
import { usePaged } from '@/component/list/usePagedList';
import { queries } from '@/network/query/queries';
import { usePages } from '@/network/query/useQuery';
import { type Data, recordsOf, textOf } from '@/trade_api/orders/fields';
import { askAsReader, given, hosts } from '@/trade_api/requests';
import { type FeedItem, parseOrderFeedDiscoverData } from './feedItem';
import { type CopyFeedSort, getCopyFeedsFromCache, saveFeedsFirstPageData } from './lastFeed';
import { forgetLiveFigures } from './liveFigures';

const pageSize = 20;
const feedsKey = ['community', 'discover'];

interface Page {
  items: FeedItem[];
  next?: string;
}

const itemsIn = (list: readonly Data[]) => list.flatMap((entry) => parseOrderFeedDiscoverData(entry) ?? []);

const askFeed = (sort: CopyFeedSort, page_token?: string): Observable<Page> =>
  askAsReader<Data>(`${hosts().kolFApi}/discover_feed`, {
    sort,
    limit: pageSize,
    ...given({ page_token }),
  }).pipe(
    map(({ list, next_page_token }) => {
      const [entries, token] = [recordsOf(list), textOf(next_page_token)];
      if (!page_token) saveFeedsFirstPageData(sort, entries);
      return { items: itemsIn(entries), next: token === '0' ? undefined : token };
    }),
  );

/** What somebody has published since moves the rest on: it then comes a second time. */
const onceEach = (items: readonly FeedItem[]) => [...new Map(items.map((item) => [item.key, item])).values()];

/** The entries of a feed. Until the first page is there, and where it can't be had, they are those of the last time. */
export const useCopyFeeds = (sort: CopyFeedSort, isVisible: boolean) => {
  const pages = usePages<Page, string | undefined>({
    key: [...feedsKey, sort],
    ask: (token) => askFeed(sort, token),
    firstMark: undefined,
    nextMark: ({ next }) => next || undefined,
    enabled: isVisible,
    // Who comes back from a bot finds the same place.
    freshFor: Infinity,
  });
  const { data } = pages;
  const last = useMemo(() => onceEach(itemsIn(getCopyFeedsFromCache(sort))), [sort]);
  const items = useMemo(() => data && onceEach(data.flatMap(({ items: ofPage }) => ofPage)), [data]);
  return { ...usePaged(pages, items ?? (last.length ? last : undefined)), isOld: !items && last.length > 0 };
};

export const refreshCopyFeeds = async () => {
  await queries.restart(feedsKey);
  // The new page tells newer ones.
  forgetLiveFigures();
};
