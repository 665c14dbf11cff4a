import { map, type Observable } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { displayedPairAndTrend } from '@/bot/read/displayedPair';
import { isOrderType } from '@/bot/read/innerRecords';
import { cleanName, isolatedName } from '@/community/people/isolatedName';
import { usePagedList } from '@/component/list/usePagedList';
import {
  type Data,
  toNumberOrNaN,
  toOptionalText,
  toPageCursor,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import type { ListPage } from '@/network/query/ListPage';
import { AuthType } from '@/network/request/AuthType';
import { malformedReplyError } from '@/network/request/reply';
import { hosts, sendQuery } from '@/network/request/requests';
import type { RankBounds } from './rankFilter';

/** A published bot in a ranking. */
export interface RankedBot {
  id: string;
  type: ExchangeOrderType;
  name: string;
  /** For use in a sentence: see `isolatedName`. */
  leader: string;
  /** Displayed pair and direction, which are inverted for coin-margined bots. */
  base: string;
  quote: string;
  /** Milliseconds. `NaN` if unknown. */
  startTime: number;
  /** Return as a fraction: 0.05 is 5%. `NaN` if unknown. */
  gain: number;
  copies: number;
  /** As sent by the server: "5", or "3P" and "3M" for both directions of leveraged tokens. */
  leverage?: string;
  trend?: string;
  /** Points of the profit chart. Their unit doesn't matter, as only the shape of the line is shown. */
  curve: readonly number[];
}

/** A trading pair in the ranking, with the best of its published bots. Unknown numbers are `NaN`. */
export interface RankedMarket {
  /** Its `base` and `quote` are the pair of this market. */
  best: RankedBot;
  /** Number of bots, and of bots with a profit. */
  bots: number;
  gaining: number;
}

/** Returns one bot in a list, or an empty list if the id is missing or this version of the app doesn't know the type. */
export const toRankedBot = (row: Data): RankedBot[] => {
  const { hm_order_type: type, rota, copy_count } = row;
  const id = toOptionalText(row.hm_order_id);
  if (!id || !isOrderType(type)) return [];
  return [
    {
      id,
      type,
      name: cleanName(toOptionalText(row.bot_name) ?? ''),
      leader: isolatedName(toOptionalText(row.nickname) ?? ''),
      ...displayedPairAndTrend(
        toOptionalText(row.base) ?? '',
        toOptionalText(row.quote) ?? '',
        toOptionalText(row.trend),
      ),
      startTime: toTimestamp(row.order_create_time),
      gain: toNumberOrNaN(rota),
      copies: toNumberOrNaN(copy_count),
      leverage: toOptionalText(row.leverage),
      curve: Array.isArray(row.curve)
        ? row.curve.map(toNumberOrNaN).filter((gain) => !Number.isNaN(gain))
        : [],
    },
  ];
};

/** Like `toRankedBot`, for lists of grids. If the type is missing, it is derived from the pair. */
export const toRankedGrid = (row: Data): RankedBot[] => {
  const kind = toOptionalText(row.base)?.endsWith('.PERP')
    ? ExchangeOrderType.gridV4Futures
    : ExchangeOrderType.gridV5;
  return toRankedBot({ ...row, hm_order_type: toOptionalText(row.hm_order_type) ?? kind });
};

/** Converts rows. Throws if none is readable, as an empty list would mean that there are no bots. */
export const readRanked = <Row>(records: readonly Data[], read: (row: Data) => Row[]): Row[] => {
  const rows = records.flatMap(read);
  if (records.length && !rows.length) throw malformedReplyError(undefined);
  return rows;
};

const toMarket = (row: Data): RankedMarket[] =>
  toRankedBot(row).map((best) => ({
    best,
    bots: toNumberOrNaN(row.bot_count),
    gaining: toNumberOrNaN(row.gaining_count),
  }));

/** Rows per page. */
const pageSize = 20;

type RankingFilter = Record<string, string | number>;

/** Returns the function that loads one page, for `usePagedList`. */
const createRankingQuery =
  <Row>(name: string, read: (row: Data) => Row[], rankingFilter: RankingFilter = {}) =>
  (next_page_token?: string): Observable<ListPage<Row>> =>
    sendQuery(
      `${hosts().kolPApi}/ranking/${name}`,
      { ...rankingFilter, limit: pageSize, ...(next_page_token && { next_page_token }) },
      { authType: AuthType.None },
    ).pipe(
      map((response) => ({
        rows: readRanked(toRecordList(toRecordOrEmpty(response).list), read),
        next: toPageCursor(toRecordOrEmpty(response).next_page_token),
      })),
    );

/** Grids with the highest return. `bounds`: filter. */
export const getRatioRankList = (bounds?: RankBounds) =>
  createRankingQuery('rota_list', toRankedGrid, { ...bounds });
/** Bots with the most copies. */
export const getHotBotRankList = createRankingQuery('order_list', toRankedBot);

/** Filter of the market ranking. */
export interface MarketChoice {
  record_type: 'all' | 'spot' | 'futures';
  period: '1D' | 'all';
}
const getMarketRankList = (choice: MarketChoice) =>
  createRankingQuery('market_list', toMarket, { ...choice });

export const useRatioRankData = (bounds: RankBounds) =>
  usePagedList({ key: ['rankings', 'return', bounds], queryFn: getRatioRankList(bounds) });
export const useHotBotRankData = () =>
  usePagedList({ key: ['rankings', 'copies'], queryFn: getHotBotRankList });
export const useMarketRankData = (choice: MarketChoice) =>
  usePagedList({ key: ['rankings', 'markets', choice], queryFn: getMarketRankList(choice) });
