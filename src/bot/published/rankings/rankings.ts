import { map, type Observable } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { shownListed } from '@/bot/read/futuresGridRecord';
import { isOrderKind } from '@/bot/read/innerRecords';
import { plainName, quoted } from '@/community/people/quoted';
import { type ListPage, usePagedList } from '@/component/list/usePagedList';
import {
  cursorOf,
  type Data,
  dataOf,
  recordsOf,
  textOf,
  timeOf,
  toNumberOrNaN,
} from '@/network/answer/fields';
import { hosts, question } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { malformedReplyError } from '@/network/request/reply';
import type { RankBounds } from './rankFilter';

/** A published bot, as rankings tell of it. */
export interface RankedBot {
  id: string;
  type: ExchangeOrderType;
  name: string;
  leader: string;
  /** The pair by whose name its users know it, as its trend: coin-margined ones are traded the other way round. */
  base: string;
  quote: string;
  startTime: number;
  /** Of what was invested, 0.05 for 5%; no number where that isn't told. */
  gain: number;
  copies: number;
  /** As the servers write it: "5", or "3P" and "3M" for the directions of leveraged coins. */
  leverage?: string;
  trend?: string;
  /** How its gain has come. */
  curve: readonly number[];
}

/** A pair on which published bots trade, with the one that does best there. What isn't told is no number. */
export interface RankedMarket {
  best: RankedBot;
  bots: number;
  gaining: number;
}

export const toBot = (row: Data): RankedBot[] => {
  const { hm_order_type: type, rota, copy_count } = row;
  const id = textOf(row.hm_order_id);
  if (!id || !isOrderKind(type)) return [];
  return [
    {
      id,
      type,
      name: plainName(textOf(row.bot_name) ?? ''),
      leader: quoted(textOf(row.nickname) ?? ''),
      ...shownListed(textOf(row.base) ?? '', textOf(row.quote) ?? '', textOf(row.trend)),
      startTime: timeOf(row.order_create_time),
      gain: toNumberOrNaN(rota),
      copies: toNumberOrNaN(copy_count),
      leverage: textOf(row.leverage),
      curve: Array.isArray(row.curve)
        ? row.curve.map(toNumberOrNaN).filter((gain) => !Number.isNaN(gain))
        : [],
    },
  ];
};

/** The same from a list that holds grids alone: where their kind isn't told, the pair says it. */
export const toGrid = (row: Data): RankedBot[] => {
  const kind = textOf(row.base)?.endsWith('.PERP')
    ? ExchangeOrderType.gridV4Futures
    : ExchangeOrderType.gridV5;
  return toBot({ ...row, hm_order_type: textOf(row.hm_order_type) ?? kind });
};

/** Nobody is told that there are no bots because none of them could be read. */
export const readRanked = <Row>(told: readonly Data[], read: (row: Data) => Row[]): Row[] => {
  const rows = told.flatMap(read);
  if (told.length && !rows.length) throw malformedReplyError(undefined);
  return rows;
};

const toMarket = (row: Data): RankedMarket[] =>
  toBot(row).map((best) => ({
    best,
    bots: toNumberOrNaN(row.bot_count),
    gaining: toNumberOrNaN(row.gaining_count),
  }));

const LimitNumber = 20;

type Asked = Record<string, string | number>;

const askRanking =
  <Row>(name: string, read: (row: Data) => Row[], asked: Asked = {}) =>
  (next_page_token?: string): Observable<ListPage<Row>> =>
    question(
      `${hosts().kolPApi}/ranking/${name}`,
      { ...asked, limit: LimitNumber, ...(next_page_token && { next_page_token }) },
      { authType: AuthType.None },
    ).pipe(
      map((answer) => ({
        rows: readRanked(recordsOf(dataOf(answer).list), read),
        next: cursorOf(dataOf(answer).next_page_token),
      })),
    );

/** What has gained most of its investment, within some bounds. */
export const getRatioRankList = (bounds?: RankBounds) => askRanking('rota_list', toGrid, { ...bounds });
/** What is copied most. */
export const getHotBotRankList = askRanking('order_list', toBot);

/** Which markets are ranked, and since when. */
export interface MarketChoice {
  record_type: 'all' | 'spot' | 'futures';
  period: '1D' | 'all';
}
const getMarketRankList = (choice: MarketChoice) => askRanking('market_list', toMarket, { ...choice });

export const useRatioRankData = (bounds: RankBounds) =>
  usePagedList({ key: ['rankings', 'return', bounds], ask: getRatioRankList(bounds) });
export const useHotBotRankData = () => usePagedList({ key: ['rankings', 'copies'], ask: getHotBotRankList });
export const useMarketRankData = (choice: MarketChoice) =>
  usePagedList({ key: ['rankings', 'markets', choice], ask: getMarketRankList(choice) });
