import type { UseQueryResult } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useMemo } from 'react';
import { map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { recordsKeyOf } from '@/bot/change/changeBot';
import { botOrders } from '@/bot/live/botOrders';
import { usePaged } from '@/component/list/usePagedList';
import { toast } from '@/component/toast/toast';
import { usePages, useQuery } from '@/network/query/useQuery';
import type { RecordPage } from './recordPage';

interface Question<Item> {
  botId: string;
  /** A published bot tells less than the same bot tells its owner. */
  isPublished?: boolean;
  /** A hidden list asks nothing. */
  isVisible: boolean;
  /** Tells this list from the others of its bot. */
  name: readonly unknown[];
  /** The first page for no token. */
  ask: (token?: string) => Observable<RecordPage<Item>>;
  /** The same for a record that has changed since, such as a purchase whose coins were sold. */
  idOf: (record: Item) => string;
}

/** The first page as it was read again, and what has come the same way before. */
interface News<Item> extends RecordPage<Item> {
  at: number;
  earlier: readonly Item[];
}

/** By id. No page tells one record twice: what looks the same there are two, such as payments whose time isn't told. */
const unique = <Item>(
  pages: readonly Pick<RecordPage<Item>, 'records'>[],
  idOf: (record: Item) => string,
): ReadonlyMap<string, Item> => {
  const byId = new Map<string, Item>();
  for (const { records } of pages) {
    const seen = new Map<string, number>();
    for (const record of records) {
      const name = idOf(record);
      const earlier = seen.get(name) ?? 0;
      seen.set(name, earlier + 1);
      const id = earlier ? `${name}#${earlier}` : name;
      if (!byId.has(id)) byId.set(id, record);
    }
  }
  return byId;
};

/** What has come since the pages were read, and stands in none of them. */
const newsOf = <Item>(
  newest: News<Item> | undefined,
  pages: readonly { at: number }[] | undefined,
  idOf: (record: Item) => string,
): Item[] => {
  const isNewer = newest !== undefined && newest.at > (pages?.[0]?.at ?? 0);
  return isNewer ? [...unique([newest, { records: newest.earlier }], idOf).values()] : [];
};

/**
 * What a bot has done, the latest first, page by page. When the bot tells that something has happened, only the first
 * page is asked for again and laid over what is known: however far the user has got, the rest stays.
 */
export const useRecords = <Item>({
  botId,
  isPublished = false,
  isVisible,
  name,
  ask,
  idOf,
}: Question<Item>) => {
  const key = [...recordsKeyOf(botId), isPublished, ...name];
  const askAt = (token?: string) => ask(token).pipe(map((page) => ({ ...page, at: Date.now() })));
  const pages = usePages({
    key,
    ask: (token: string) => askAt(token || undefined),
    firstMark: '',
    nextMark: ({ next }) => next || undefined,
    enabled: isVisible,
  });
  const { data } = pages;
  const latest: UseQueryResult<News<Item>, unknown> = useQuery({
    key: [...key, 'latest'],
    ask: () =>
      askAt().pipe(map((page): News<Item> => ({ ...page, earlier: newsOf(latest.data, data, idOf) }))),
    enabled: false,
  });
  const newest = latest.data;
  const { list, ids } = useMemo(() => {
    const byId = data && unique([{ records: newsOf(newest, data, idOf) }, ...data], idOf);
    return {
      list: byId && [...byId.values()],
      ids: new Map([...(byId ?? [])].map(([id, record]) => [record, id])),
    };
  }, [data, newest, idOf]);

  const readLatest = useEffectEvent(async () => {
    if (!list) return;
    const known = new Set(list.map(idOf));
    const { data: first } = await latest.refetch({ cancelRefetch: false });
    const hasGap = known.size > 0 && first && !first.records.some((record) => known.has(idOf(record)));
    if (hasGap) await pages.refetch();
  });
  useEffect(
    () => (isVisible ? botOrders.follow(botId, () => void readLatest()) : undefined),
    [botId, isVisible],
  );

  return {
    ...usePaged(pages, list),
    idOf: (record: Item) => ids.get(record) ?? idOf(record),
    refresh: () =>
      pages
        .refetch()
        .then(({ isError }) =>
          toast($st(isError ? 'drop_refresh_status_failed' : 'drop_refresh_status_success')),
        ),
  };
};
