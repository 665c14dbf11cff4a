import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { queryAipLimit } from '@/bot/create/checks/gridChecks';
import { invalidForm } from '@/bot/invalidForm';
import { isPositive } from '@/bot/isPositive';
import { moneyDecimals } from '@/bot/orderSize/limits';
import { areSharesWhole, type CoinShare } from '@/bot/rebalance/shares';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { textOf } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Question } from '@/network/query/cache';

/** What holds for one coin alone; what is missing is as for all. */
export interface OwnTerms {
  interval?: string;
  priceLimit?: string;
}

export interface RecurringForm {
  symbol: Pick<ExchangeSymbol, 'base' | 'quote' | 'precision' | 'precisionCost'>;
  /** Spent at each purchase, in the quote coin. */
  amount: string;
  /** In seconds. */
  interval: string;
  /** Above this price nothing is bought; empty for none. */
  priceLimit: string;
  /** Several coins share each purchase. */
  coins?: readonly CoinShare[];
  /** Of several coins, by the keys of their pairs. */
  own?: Partial<Record<string, OwnTerms>>;
}

/** The least that is bought of one coin at a time, in the quote coin; nothing where the server names none. */
export const leastPurchase = (symbol: ExchangeSymbol): Question<string | undefined> => ({
  key: ['leastPurchase', symbol.symbol],
  ask: () => queryAipLimit(symbol, ExchangeID.VIZEDIR2).pipe(map((limits) => textOf(limits?.min))),
});

/** The least sum of which each coin gets its least purchase. */
export const leastShared = (least: Numeric, percents: readonly string[], decimals: number): string => {
  const shares = percents.map((percent) => new SafeDecimal(percent)).filter((share) => !share.isZero());
  return new SafeDecimal(least)
    .toDecimalPlaces(decimals, SafeDecimal.ROUND_CEIL)
    .times(100)
    .div(SafeDecimal.min(100, ...shares))
    .toDecimalPlaces(decimals, SafeDecimal.ROUND_CEIL)
    .toFixed();
};

const partOf = (amount: string, percent: string, decimals: number) =>
  new SafeDecimal(amount)
    .times(percent)
    .div(100)
    .toDecimalPlaces(decimals, SafeDecimal.ROUND_FLOOR)
    .toFixed();

/** It throws what is wrong with the form. */
export const getRecurringRequest = (form: RecurringForm) => {
  const { symbol, amount, interval, priceLimit, coins, own = {} } = form;
  if (!isPositive(amount)) throw invalidForm($st('grid_error_invest'));
  const { base, quote } = symbol;
  if (!coins)
    return {
      type: ExchangeOrderType.aip,
      base,
      quote,
      interval: Number(interval),
      per_volume: amount,
      price_limit: priceLimit || undefined,
    };
  if (!areSharesWhole(coins.map(({ percent }) => percent))) throw invalidForm($st('rebalance_not_whole'));
  return {
    type: ExchangeOrderType.enhanced_aip,
    base,
    quote,
    coins: coins.map(({ key, percent }) => ({
      base: key.split('/')[0],
      interval: Number(own[key]?.interval ?? interval),
      per_volume: partOf(amount, percent, moneyDecimals(symbol)),
      price_limit: own[key]?.priceLimit || undefined,
    })),
  };
};
