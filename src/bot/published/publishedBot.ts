import { catchError, forkJoin, map, type Observable, throwError } from 'rxjs';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { botTypeName } from '@/bot/kinds/kinds';
import { listingOf } from '@/bot/list/listings';
import { botQueryKey } from '@/bot/live/botOrders';
import { getPrecisionCost } from '@/bot/orderSize/moneyDecimals';
import { totalsOf } from '@/bot/profit/totals';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isOrderType } from '@/bot/read/innerRecords';
import { cleanName, isolatedName } from '@/community/people/isolatedName';
import { trustedImageUrls } from '@/community/people/trustedImageUrls';
import {
  type Data,
  toBoolean,
  toNumberOrNaN,
  toOptionalId,
  toOptionalNumber,
  toOptionalText,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { avatarAddress } from '@/network/host/avatarAddress';
import type { ServerQuery } from '@/network/query/cache';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { type CoinRatio, ratiosOf } from './coinRatios';

// Leaders publish their bots: everybody can see these on a public page, discuss them, and start a copy with their own money.
// A published bot has two parts, which are loaded separately: its record (`publishedOrder`, with state, settings and profit share)
// and its public data, such as its name and number of copies. `publishedBot` loads both.

/**
 * Name of a bot type on public pages, such as "Futures grid". Bots that copy a trader or signals are named after what they copy:
 * "copied bot" would be meaningless there.
 */
export const publishedTypeName = (type: ExchangeOrderType): PlainMessageId => {
  const copySource = listingOf(type)?.copySource;
  if (copySource === 'trader') return 'copy_bot_trade_follow_params_kol';
  return copySource === 'signals' ? 'copy_kind_signal' : botTypeName(type);
};

/** A leader, and the leader's fraction of a copy's profit: 0.1 is 10%, `NaN` if unknown. */
export interface LeaderTerms {
  leader: string;
  leaderShare: number;
}

/** Promotion on the page of a bot. */
export interface PublishedBanner {
  picture: string;
  /** Web page with details. */
  url?: string;
}

/** A bot that can be copied, with its public data. */
export interface PublishedBot extends LeaderTerms {
  id: string;
  type: ExchangeOrderType;
  name: string;
  /** User id and picture of the leader. */
  owner?: string;
  avatar?: string;
  /** Coin of the investment, and its decimals. */
  coin: string;
  precision: number;
  copies: number;
  /** Pinned or hidden by moderators. */
  isTop: boolean;
  isHidden: boolean;
  /** Distribution of a copy among several coins. Empty for a single pair. */
  ratios: CoinRatio[];
  /** The bot's record, as far as it is public. Not stored among the user's own bots. */
  order: ExchangeOrder;
  banner?: PublishedBanner;
}

export interface BotReference {
  id: string;
  type: string;
}

interface Address {
  hmOrderId?: string;
  hmOrderType?: string;
}

/** Reads the bot from a page's parameters. Undefined if they are invalid, as links can contain anything. */
export const toBotReference = ({ hmOrderId: id, hmOrderType: type }: Address = {}):
  | BotReference
  | undefined => (id && type && /^[\w-]+$/.test(id) && isOrderType(type) ? { id, type } : undefined);

export const queryPublicly = (url: string, { id, type }: BotReference): Observable<Data> =>
  sendQuery(url, { hm_order_id: id, hm_order_type: type }, { authType: AuthType.None }).pipe(
    map(toRecordOrEmpty),
  );

/** Part of `botQueryKey`, as changes of the user's own bots affect the number of copies. */
export const publishedKey = ({ id, type }: BotReference) => [...botQueryKey, 'published', type, id];

/** Error code for a bot that isn't published. */
export const botNotPublishedCode = 40000300;
export const isNotPublishedError = (error: unknown): boolean =>
  isRecord(error) && error.code === botNotPublishedCode;

/** Grids that were moved to the newer service are still published under their old type. */
const readOrder = (bot: BotReference): Observable<ExchangeOrder | undefined> => {
  const read = (type: string) => queryPublicly(`${hosts().kolTApi}/trading_bot/detail`, { id: bot.id, type });
  const earlierType = listingOf(bot.type)?.earlierType;
  return read(bot.type).pipe(
    catchError((error: unknown) =>
      earlierType && isNotPublishedError(error) ? read(earlierType) : throwError(() => error),
    ),
    map((record) => {
      const order = convertToExchangeOrder(record);
      return order && { ...order, isPublished: true };
    }),
  );
};

/** Only the record of a published bot. */
export const publishedOrder = (bot: BotReference): ServerQuery<ExchangeOrder | undefined> => ({
  key: [...publishedKey(bot), 'order'],
  queryFn: () => readOrder(bot),
});

export const leaderTermsOf = (order: ExchangeOrder): LeaderTerms => {
  const { kol_nickname, share_ratio } = botData(order);
  return {
    // Isolated, as this name appears within sentences.
    leader: isolatedName(toOptionalText(kol_nickname) ?? '') || $st('bot_card_leader'),
    leaderShare: toNumberOrNaN(share_ratio),
  };
};

/** Coin in which a bot counts its return. Reverse grids and some others count in their base coin. */
export const returnCoinOf = ({ order, coin }: Pick<PublishedBot, 'order' | 'coin'>): string =>
  totalsOf(order)?.coin ?? coin;

/** The leader hides the settings: their values in the record are meaningless. */
export const areSettingsHidden = (order: ExchangeOrder): boolean =>
  toBoolean(botData(order).parameter_hidden);

/** Undefined without a picture. Pages of other kinds than "web" can't be opened. */
const bannerOf = ({ banner_info: info }: Data): PublishedBanner | undefined => {
  const { img_url, page, page_type } = toRecordOrEmpty(info);
  const [picture] = trustedImageUrls([img_url]);
  return picture === undefined
    ? undefined
    : { picture, url: page_type === 'web' ? toOptionalText(page) : undefined };
};

/** A published bot with its record and public data. Undefined if this version doesn't support its type. */
export const publishedBot = ({ id, type }: BotReference): ServerQuery<PublishedBot | undefined> => ({
  key: publishedKey({ id, type }),
  queryFn: () =>
    forkJoin([
      queryPublicly(`${hosts().kolFApi}/order_feed_list/trading_bot_order`, { id, type }),
      readOrder({ id, type }),
    ]).pipe(
      map(([publicData, order]) => {
        if (!order || !isOrderType(type)) return undefined;
        const coin = toOptionalText(publicData.investment_token) ?? order.quote;
        return {
          id,
          type,
          name: cleanName(toOptionalText(publicData.bot_name) ?? ''),
          owner: toOptionalId(publicData.user_id),
          avatar: avatarAddress(toOptionalText(publicData.head_path)),
          coin,
          precision: toOptionalNumber(publicData.precision) ?? getPrecisionCost(coin, 8),
          copies: toNumberOrNaN(publicData.invest_num),
          isTop: toBoolean(publicData.is_top),
          isHidden: toBoolean(publicData.is_hidden),
          ratios: ratiosOf(publicData),
          order,
          banner: bannerOf(publicData),
          ...leaderTermsOf(order),
        };
      }),
    ),
});
