import { catchError, forkJoin, from, map, type Observable, throwError } from 'rxjs';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { AuthType } from '@/network/request/AuthType';
import { isRecord } from '@/network/values';
import { requestBotPoolData } from '@/trade_api/forms/botPool';
import { convertToExchangeOrder } from '@/trade_api/orders/convertToExchangeOrder';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { type Data, numberOf, recordsOf, textOf } from '@/trade_api/orders/fields';
import { isOrderKind } from '@/trade_api/orders/innerRecords';
import { hosts, question } from '@/trade_api/requests';
import { botKindName } from '@/trade_api/kinds/kinds';
import { invalidForm } from '../invalidForm';
import { listingOf } from '../list/listings';
import type { CoinRatio } from './splitInvestment';

/** A bot that its owner lets others copy, as a list tells of it. */
export interface ListedBot {
  id: string;
  type: ExchangeOrderType;
  name: string;
  leader: string;
  base: string;
  quote: string;
  startTime: number;
  /** Of what was invested, 0.05 for 5%. */
  gain: number;
  copies: number;
}

const toListed = (row: Data): ListedBot[] => {
  const { hm_order_id, hm_order_type: type, base, quote } = row;
  const id = textOf(hm_order_id);
  if (!id || !isOrderKind(type)) return [];
  return [
    {
      id,
      type,
      name: textOf(row.bot_name) ?? '',
      leader: textOf(row.nickname) ?? '',
      base: textOf(base) ?? '',
      quote: textOf(quote) ?? '',
      startTime: numberOf(row.create_time),
      gain: numberOf(row.profit_ratio),
      copies: numberOf(row.copy_count),
    },
  ];
};

/** What a published bot is called by its kind: "copied bot" would tell nothing here. */
export const publishedKindName = (type: ExchangeOrderType): PlainMessageId =>
  listingOf(type)?.copiedBy === 'signals' ? 'copy_kind_signal' : botKindName(type);

/** All that can be copied now, what has gained most first. */
export const publishedBots = (): Question<ListedBot[]> => ({
  key: ['publishedBots'],
  ask: () =>
    requestBotPoolData('').pipe(
      map((rows) =>
        recordsOf(rows)
          .flatMap(toListed)
          .toSorted((a, b) => b.gain - a.gain),
      ),
    ),
});

export interface PublishedBot {
  id: string;
  /** As what it is copied: the bot of a lead trader is a copy bot, whatever it trades by. */
  type: ExchangeOrderType;
  /** The kind by which the servers were asked for it. */
  askedAs: string;
  name: string;
  leader: string;
  /** The leader's user id. */
  owner?: string;
  /** What is paid in, and its decimals. */
  coin: string;
  precision: number;
  isOpen: boolean;
  copies: number;
  /** What of a copy's gain the leader gets, 0.1 for 10%. */
  leaderShare: number;
  /** Over which coins a copy spreads its money; none where it has one pair. */
  ratios: CoinRatio[];
  /** What it has gained of its investment, and what that makes a year. */
  gain: number;
  yearly: number;
  /** Its settings, as far as others may see them. */
  order: ExchangeOrder;
}

interface Named {
  id: string;
  type: string;
}

const ask = (url: string, { id, type }: Named): Observable<Data> =>
  question<Data>(url, { hm_order_id: id, hm_order_type: type }, { authType: AuthType.None });

const notFound = 40000300;

/** Grids that were moved to the newer service are still known by their old kind. */
const detailOf = (bot: Named): Observable<Data> => {
  const read = (type: string) => ask(`${hosts().kolTApi}/trading_bot/detail`, { id: bot.id, type });
  const earlier = listingOf(bot.type)?.earlierKind;
  return read(bot.type).pipe(
    catchError((error: unknown) =>
      earlier && isRecord(error) && error.code === notFound ? read(earlier) : throwError(() => error),
    ),
  );
};

/** A signal without a name is none. Servers send it as a text or as a record; it goes back as it came. */
const signalOf = (param: unknown): unknown =>
  (isRecord(param) ? Object.values(param)[0] : param) ? param : undefined;

export const ratiosOf = ({ order_param_option: options }: Data): CoinRatio[] =>
  recordsOf(isRecord(options) ? options.investment_ratio : undefined).map(
    ({ base, ratio, signal_param }) => ({
      base: textOf(base) ?? '',
      ratio: textOf(ratio) ?? '0',
      signal: signalOf(signal_param),
    }),
  );

/** Everything that others may know of a published bot; nothing where this version doesn't know its kind. */
export const publishedBot = ({ id, type }: Named): Question<PublishedBot | undefined> => ({
  key: ['publishedBot', type, id],
  ask: () =>
    forkJoin([
      ask(`${hosts().kolFApi}/order_feed_list/trading_bot_order`, { id, type }),
      detailOf({ id, type }),
      ask(`${hosts().kolTApi}/trading_bot/overview`, { id, type }),
    ]).pipe(
      map(([about, record, { rota, apr }]) => {
        const order = convertToExchangeOrder(record);
        const kind = about.hm_order_type;
        if (!order || !isOrderKind(kind)) return undefined;
        return {
          id,
          type: kind,
          askedAs: type,
          name: textOf(about.bot_name) ?? '',
          leader: textOf(about.nickname) ?? '',
          owner: textOf(about.user_id),
          coin: textOf(about.investment_token) ?? order.quote,
          precision: numberOf(about.precision),
          isOpen: about.status === 'open',
          copies: numberOf(about.invest_num),
          leaderShare: numberOf(about.share_ratio),
          ratios: ratiosOf(about),
          gain: numberOf(rota),
          yearly: numberOf(apr),
          order,
        };
      }),
    ),
});

/**
 * Leaders can ask for another part of the gain at any time: a copy starts with the one that its user has read. If there is
 * another one now, the page shows it, and nothing is sent.
 */
export const isShareAsRead = ({ id, askedAs: type, leaderShare }: PublishedBot): Observable<boolean> =>
  from(queries.fetch({ ...publishedBot({ id, type }), freshFor: 0 })).pipe(
    map((latest) => {
      if (latest?.leaderShare === leaderShare) return true;
      throw invalidForm($st('order_changed_meanwhile'));
    }),
  );
