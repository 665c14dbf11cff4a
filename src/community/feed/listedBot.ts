import { type ExchangeOrderType, GridFuturesTrend } from '@/base/trade/orderTypes';
import { displayedPairAndTrend } from '@/bot/read/displayedPair';
import { isOrderType } from '@/bot/read/innerRecords';
import { cleanName } from '@/community/people/isolatedName';
import { type Person, toPerson } from '@/community/people/person';
import {
  type Data,
  flag,
  toDecimalText,
  toNumberOrNaN,
  toNumberOrZero,
  toOptionalText,
  toTimestamp,
} from '@/network/answer/fields';
import { isRecord } from '@/network/values';

/** A published bot, with the data that its card in a feed shows. */
export interface ListedBot {
  id: string;
  type: ExchangeOrderType;
  name: string;
  leader: Person;
  /** The traded coins. */
  coins: readonly string[];
  /** The coin in which the bot is funded. */
  coin: string;
  startTime: number;
  /** Return on the investment, 0.05 for 5%. `NaN` if unknown. */
  returnRate: number;
  /** Number of copies. `NaN` if unknown. */
  copies: number;
  /** Total value of all copies in `coin`, as a decimal text. "NaN" if unknown. */
  copiedAmount: string;
  isFutures: boolean;
  trend?: GridFuturesTrend;
  /** Mode of a futures grid, such as "hedging". */
  customType?: string;
  leverage?: string;
  /** Time until which copies follow the bot's signals, in milliseconds; 0 if unlimited. */
  signalEnd: number;
  /** Category of a dual-investment bot. */
  category?: string;
  /** Pinned by a moderator. */
  isTop: boolean;
  /** Hidden by a moderator. */
  isHidden: boolean;
  /** The user copies this bot: its page then opens with the user's copies. */
  isCopied: boolean;
}

export type Counts = Pick<ListedBot, 'copies' | 'copiedAmount'>;

/** Number and value of a bot's copies. */
export const toCounts = (record: Data): Counts => ({
  copies: toNumberOrNaN(record.invest_num),
  copiedAmount: toDecimalText(record.invest_num_amount),
});

export const toListedBot = (record: unknown): ListedBot | undefined => {
  if (!isRecord(record)) return undefined;
  const { hm_order_type: type, user_id, base, base_list, leverage } = record;
  const id = toOptionalText(record.hm_order_id);
  if (!id || !isOrderType(type)) return undefined;
  const bases: unknown[] = Array.isArray(base_list) && base_list.length ? base_list : [base];
  const coin = toOptionalText(record.investment_token) ?? '';
  // Prices of coin-margined pairs are displayed inverted, which also reverses the direction.
  const displayedPairs = bases
    .flatMap((tradedCoin) => toOptionalText(tradedCoin) ?? [])
    .map((tradedCoin) =>
      displayedPairAndTrend(tradedCoin, toOptionalText(record.quote) ?? coin, toOptionalText(record.trend)),
    );
  return {
    id,
    type,
    name: cleanName(toOptionalText(record.bot_name) ?? ''),
    leader: toPerson(record, user_id),
    coins: displayedPairs.map(({ base: tradedCoin }) => tradedCoin),
    coin,
    startTime: toTimestamp(record.order_create_time),
    returnRate: toNumberOrNaN(record.rota),
    ...toCounts(record),
    isFutures: record.trade_type === 'futures',
    trend: Object.values(GridFuturesTrend).find(
      (trend) => trend === (displayedPairs[0]?.trend ?? record.trend),
    ),
    customType: toOptionalText(record.custom_type),
    leverage: toNumberOrZero(leverage) > 0 ? String(toNumberOrZero(leverage)) : undefined,
    signalEnd: toNumberOrZero(toTimestamp(record.signal_expired_at)),
    category: toOptionalText(record.cate_type),
    isTop: flag().read(record.is_top),
    isHidden: flag().read(record.is_hidden),
    isCopied: flag().read(record.is_copy_trade),
  };
};
