import { map, type Observable, of, switchMap } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { usePagedList } from '@/component/list/usePagedList';
import { useCanReadRecords } from '@/market/catalogue/useSymbols';
import { requireList, toOptionalId, toPageCursor, toRecordOrEmpty } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { hosts, omitEmptyFields, queryWithOptionalAuth } from '@/network/request/requests';
import { type BotReference, publishedKey } from './publishedBot';

/** Filters for the lists. Without a type, the server leaves out the bots of lead traders (`copy_bot`). */
const filters = {
  copyBot: { status: 'open', hm_order_type: 'copy_bot' },
  runningBot: { status: 'open' },
  closedBot: { status: 'close' },
};
export type ExpertBotKind = keyof typeof filters;

const pageSize = 20;

/** Cache key prefix for all lists of an expert's bots. */
export const expertBotsKey = (userId: string) => ['expertBots', userId];

const fetchPage = (userId: string, kind: ExpertBotKind, page_token?: string) =>
  queryWithOptionalAuth(`${hosts().kolTApi}/kol_trading_bot_list`, {
    user_id: userId,
    ...filters[kind],
    limit: pageSize,
    ...omitEmptyFields({ page_token }),
  });

const nextPageOf = (response: unknown) => toPageCursor(toRecordOrEmpty(response).next_page_token);

/** Searches all pages of one of a user's lists. */
const isBotListed = (
  id: string,
  userId: string,
  kind: ExpertBotKind,
  page_token?: string,
): Observable<boolean> =>
  fetchPage(userId, kind, page_token).pipe(
    switchMap((response) => {
      const isListed = requireList(response, 'results').some((row) => toOptionalId(row.hm_order_id) === id);
      const next = nextPageOf(response);
      return isListed || !next ? of(isListed) : isBotListed(id, userId, kind, next);
    }),
  );

/** Whether a running bot is in its owner's public list, where others can copy it. */
export const isBotOffered = (bot: BotReference, userId: string): ServerQuery<boolean> => ({
  key: [...publishedKey(bot), 'isOffered', userId],
  queryFn: () =>
    isBotListed(bot.id, userId, bot.type === ExchangeOrderType.copy_bot ? 'copyBot' : 'runningBot'),
});

/** Public bots of a user. */
export const useExpertBots = (userId: string, kind: ExpertBotKind, isEnabled = true) => {
  const hasMarkets = useCanReadRecords();
  return usePagedList({
    key: [...expertBotsKey(userId), kind],
    queryFn: (page_token) =>
      fetchPage(userId, kind, page_token).pipe(
        map((response) => ({
          rows: requireList(response, 'results').flatMap((record) => convertToExchangeOrder(record) ?? []),
          next: nextPageOf(response),
        })),
      ),
    enabled: isEnabled && hasMarkets,
  });
};
