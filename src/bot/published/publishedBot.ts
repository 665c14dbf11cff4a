import { catchError, forkJoin, map, type Observable, throwError } from 'rxjs';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/life';
import { botKindName } from '@/bot/kinds/kinds';
import { listingOf } from '@/bot/list/listings';
import { botQuestions } from '@/bot/live/botOrders';
import { getPrecisionCost } from '@/bot/orderSize/limits';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isOrderKind } from '@/bot/read/innerRecords';
import { plainName, quoted } from '@/community/people/quoted';
import {
  countOf,
  type Data,
  dataOf,
  flagOf,
  idOf,
  recordsOf,
  textOf,
  toDecimalText,
  toNumberOrNaN,
} from '@/network/answer/fields';
import { avatarAddress } from '@/network/host/avatarAddress';
import type { Question } from '@/network/query/cache';
import { hosts, question } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { isRecord } from '@/network/values';

/** What a published bot is called by its kind: "copied bot" would tell nothing here. */
export const publishedKindName = (type: ExchangeOrderType): PlainMessageId => {
  const copiedBy = listingOf(type)?.copiedBy;
  if (copiedBy === 'trader') return 'copy_bot_trade_follow_params_kol';
  return copiedBy === 'signals' ? 'copy_kind_signal' : botKindName(type);
};

export interface CoinRatio {
  base: string;
  /** Of the whole investment: "0.3", or "NaN" while that isn't known. */
  ratio: string;
  /** Which signal is followed on this coin, as the servers keep it. */
  signal?: unknown;
}

/** Who gets a part of what a copy gains, and which: 0.1 for 10%, and no number while that isn't known. */
export interface LeaderTerms {
  leader: string;
  leaderShare: number;
}

/** A bot that its owner lets others copy, as everybody may see it. */
export interface PublishedBot extends LeaderTerms {
  id: string;
  type: ExchangeOrderType;
  name: string;
  /** The leader's user id, and picture. */
  owner?: string;
  avatar?: string;
  /** What is paid in, and its decimals. */
  coin: string;
  precision: number;
  copies: number;
  /** Moderators have put it before all others, or hide it. */
  isTop: boolean;
  isHidden: boolean;
  /** Over which coins a copy spreads its money; none where it has one pair. */
  ratios: CoinRatio[];
  /** Its own record, as far as others may see that. It isn't one of the user's own bots. */
  order: ExchangeOrder;
}

export interface Named {
  id: string;
  type: string;
}

interface Address {
  hmOrderId?: string;
  hmOrderType?: string;
}

/** Which bot a page is about. Anybody can write its address: one that names none that this version knows is about nothing. */
export const namedBy = ({ hmOrderId: id, hmOrderType: type }: Address = {}): Named | undefined =>
  id && type && /^[\w-]+$/.test(id) && isOrderKind(type) ? { id, type } : undefined;

export const askPublic = (url: string, { id, type }: Named): Observable<Data> =>
  question(url, { hm_order_id: id, hm_order_type: type }, { authType: AuthType.None }).pipe(map(dataOf));

/** The user's own bots change it, too: it tells how many copies there are. */
export const publishedKey = ({ id, type }: Named) => [...botQuestions, 'published', type, id];

/** With this code, the servers say that nobody shows such a bot. */
export const notFound = 40000300;

/** Grids that were moved to the newer service are still known by their old kind. */
const readOrder = (bot: Named): Observable<ExchangeOrder | undefined> => {
  const read = (type: string) => askPublic(`${hosts().kolTApi}/trading_bot/detail`, { id: bot.id, type });
  const earlier = listingOf(bot.type)?.earlierKind;
  return read(bot.type).pipe(
    catchError((error: unknown) =>
      earlier && isRecord(error) && error.code === notFound ? read(earlier) : throwError(() => error),
    ),
    map((record) => {
      const order = convertToExchangeOrder(record);
      return order && { ...order, isPublished: true };
    }),
  );
};

/** The bot itself: whether it runs, how it is set, and what its leader takes. */
export const publishedOrder = (bot: Named): Question<ExchangeOrder | undefined> => ({
  key: [...publishedKey(bot), 'order'],
  ask: () => readOrder(bot),
});

export const leaderTermsOf = (order: ExchangeOrder): LeaderTerms => {
  const { kol_nickname, share_ratio } = botData(order);
  return {
    leader: quoted(textOf(kol_nickname) ?? '') || $st('bot_card_leader'),
    leaderShare: toNumberOrNaN(share_ratio),
  };
};

/** Its leader keeps the settings to himself: what is told of them says nothing. */
export const areSettingsHidden = (order: ExchangeOrder): boolean => flagOf(botData(order).parameter_hidden);

/** A signal without a name is left out. Servers send it as a text or as a record; it goes back as it came. */
const signalOf = (param: unknown): unknown =>
  (isRecord(param) ? Object.values(param)[0] : param) ? param : undefined;

/** Of a bot with several coins that doesn't tell their shares, they are unknown. */
const untoldRatios = ({ hm_order_type: type, base_list: coins }: Data): CoinRatio[] => {
  const bases = Array.isArray(coins) && listingOf(String(type))?.copiedBy === 'signals' ? coins : [];
  return bases.length > 1 ? bases.map((base) => ({ base: String(base), ratio: 'NaN' })) : [];
};

export const ratiosOf = ({ order_param_option: options }: Data): CoinRatio[] =>
  recordsOf(dataOf(options).investment_ratio).map(({ base, ratio, signal_param }) => ({
    base: textOf(base) ?? '',
    ratio: toDecimalText(ratio),
    signal: signalOf(signal_param),
  }));

/** Everything that others may know of a published bot; nothing where this version doesn't know its kind. */
export const publishedBot = ({ id, type }: Named): Question<PublishedBot | undefined> => ({
  key: publishedKey({ id, type }),
  ask: () =>
    forkJoin([
      askPublic(`${hosts().kolFApi}/order_feed_list/trading_bot_order`, { id, type }),
      readOrder({ id, type }),
    ]).pipe(
      map(([about, order]) => {
        if (!order || !isOrderKind(type)) return undefined;
        const coin = textOf(about.investment_token) ?? order.quote;
        const ratios = ratiosOf(about);
        return {
          id,
          type,
          name: plainName(textOf(about.bot_name) ?? ''),
          owner: idOf(about.user_id),
          avatar: avatarAddress(textOf(about.head_path)),
          coin,
          precision: countOf(about.precision) ?? getPrecisionCost(coin, 8),
          copies: toNumberOrNaN(about.invest_num),
          isTop: flagOf(about.is_top),
          isHidden: flagOf(about.is_hidden),
          ratios: ratios.length ? ratios : untoldRatios(about),
          order,
          ...leaderTermsOf(order),
        };
      }),
    ),
});
