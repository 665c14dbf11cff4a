import { type Data, defineRecord, list, numberOrNaN, text } from '@/network/answer/fields';
import { stringEnum } from '@/network/stringEnum';
import { address, decimal, optionalFlag } from './fields';
import { defineToken, tokenFields } from './tokens';

// Tokens in rankings, search results and cards, which help users to discover them.

/** Periods of the rankings by trend, and of a token's trading statistics. */
export const PeriodType = { M5: '5m', H1: '1h', H6: '6h', H24: '24h' } as const;
export type PeriodType = (typeof PeriodType)[keyof typeof PeriodType];

/** Periods of the rankings by purchases of successful wallets ("smart" or "degen" in names). */
export const DegenPeriodType = { M15: '15m', H1: '1h', H6: '6h', H24: '24h' } as const;
export type DegenPeriodType = (typeof DegenPeriodType)[keyof typeof DegenPeriodType];

/**
 * Sort orders of the rankings by trend, sent as `orderby`. `smartmoney` counts the trades of successful wallets, `call_number` the
 * well-known traders among the buyers, and `poolcreation` is the time of the launch.
 */
export const SortKey = stringEnum(
  'swaps',
  'price',
  'marketcap',
  'smartmoney',
  'change',
  'poolcreation',
  'volume',
  'liquidity',
  'call_number',
);
export type SortKey = keyof typeof SortKey;

const toBuyer = defineRecord({ wallet_address: address, avatar: text(), name: text() });

export const rankedFields = {
  ...tokenFields,
  /** In percent, like `price_24h`. */
  price_1h: decimal,
  /** Number of trades. Like `volume`, in the period of the ranking. */
  swaps: numberOrNaN(),
  /** In US dollars, like `liquidity` and `market_cap`. */
  volume: decimal,
  liquidity: decimal,
  market_cap: decimal,
  is_liquidity_locked: optionalFlag,
  /** Number of purchases by successful wallets within the last hour. */
  smart_buy_1h: numberOrNaN(),
  smart_sell_1h: numberOrNaN(),
  smart_buy_24h: numberOrNaN(),
  smart_sell_24h: numberOrNaN(),
  recent_buyers: list(toBuyer),
};
const toRankedRecord = defineToken(rankedFields);
/** A token in a ranking or search. Some lists name its contract `address`. */
export const toRankedToken = (data: Data) =>
  toRankedRecord({ ...data, token_address: data.token_address ?? data.address });
export type RankedToken = ReturnType<typeof toRankedToken>;

export const toGathering = defineToken({
  ...tokenFields,
  /** Number of successful wallets that buy or hold the token. */
  wallet_count: numberOrNaN(),
  /** Value of their purchases, in US dollars. */
  buy_usd: decimal,
  /** Value of the tokens that they hold, in US dollars. */
  usd_value: decimal,
});
/** A token that several successful wallets buy or hold. */
export type GatheredToken = ReturnType<typeof toGathering>;
