import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { queryAipLimit } from '@/bot/create/checks/gridChecks';
import { invalidFormError } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { areSharesComplete, type CoinShare } from '@/bot/rebalance/shares';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { toOptionalText } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';

/**
 * Settings of a single coin in a plan that buys several. An undefined interval is inherited from the plan, an undefined price limit
 * means none.
 */
export interface CoinSettings {
  /** Seconds. */
  interval?: string;
  priceLimit?: string;
}

/** Form for a plan: a bot that buys one or several coins at regular intervals. */
export interface RecurringForm {
  /** Traded pair. With several coins, `coins` has their pairs, and this one only determines the quote coin. */
  symbol: Pick<ExchangeSymbol, 'base' | 'quote' | 'precision' | 'precisionCost'>;
  /** Amount per purchase in the quote coin. */
  amount: string;
  /** Seconds. */
  interval: string;
  /** Skips purchases above this price. Empty for no limit. Only for plans with a single coin; for others, see `own`. */
  priceLimit: string;
  /** Distribution of each purchase among several coins. */
  coins?: readonly CoinShare[];
  /** Settings in which single coins differ from the plan, by the keys of their pairs, such as "BTC/USDT". */
  own?: Partial<Record<string, CoinSettings>>;
  /** Time of the first purchase in milliseconds. Without one, or if it has passed, the plan starts at once. */
  startTime?: number;
  /** The bought coins earn rewards. Only for plans with several coins. */
  isStaking?: boolean;
}

/** Minimum purchase of one coin in the quote coin. Undefined if the server has none, or if the request fails. */
export const minPurchase = (symbol: ExchangeSymbol): ServerQuery<string | undefined> => ({
  key: ['leastPurchase', symbol.symbol],
  // `VIZEDIR2` is the exchange's own market.
  queryFn: () =>
    queryAipLimit(symbol, ExchangeID.VIZEDIR2).pipe(map((limits) => toOptionalText(limits?.min))),
});

/**
 * Minimum total amount of a purchase at which each coin reaches its own minimum. The coin with the smallest share determines it: if
 * that is 20 %, and the minimum per coin is 10, the total must be 50.
 */
export const minSharedPurchase = (
  minPerCoin: Numeric,
  percents: readonly string[],
  decimals: number,
): string => {
  const shares = percents.map((percent) => new SafeDecimal(percent)).filter((share) => !share.isZero());
  // `percents` is empty for a single coin, which gets 100 %.
  const smallestShare = SafeDecimal.min(100, ...shares);
  return new SafeDecimal(minPerCoin)
    .toDecimalPlaces(decimals, SafeDecimal.ROUND_CEIL)
    .times(100)
    .div(smallestShare)
    .toDecimalPlaces(decimals, SafeDecimal.ROUND_CEIL)
    .toFixed();
};

const partOf = (amount: string, percent: string, decimals: number) =>
  new SafeDecimal(amount)
    .times(percent)
    .div(100)
    .toDecimalPlaces(decimals, SafeDecimal.ROUND_FLOOR)
    .toFixed();

/** Returns the request for a new plan. Throws the first error of the form. */
export const getRecurringRequest = (form: RecurringForm) => {
  const { symbol, amount, interval, priceLimit, coins, own = {}, startTime, isStaking = true } = form;
  if (!isPositive(amount)) throw invalidFormError($st('grid_error_invest'));
  const { base, quote } = symbol;
  const start = startTime !== undefined && startTime > now() ? { start_time: startTime } : {};
  if (!coins)
    return {
      type: ExchangeOrderType.aip,
      base,
      quote,
      interval: Number(interval),
      per_volume: amount,
      price_limit: priceLimit || undefined,
      ...start,
    };
  if (!areSharesComplete(coins.map(({ percent }) => percent)))
    throw invalidFormError($st('rebalance_not_whole'));
  return {
    type: ExchangeOrderType.enhanced_aip,
    base,
    quote,
    coins: coins.map(({ key, percent }) => ({
      base: key.split('/')[0],
      interval: Number(own[key]?.interval ?? interval),
      per_volume: partOf(amount, percent, investmentDecimals(symbol)),
      price_limit: own[key]?.priceLimit || undefined,
    })),
    staking: isStaking,
    ...start,
  };
};
