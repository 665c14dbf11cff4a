import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { invalidForm } from '../invalidForm';
import { isPositive } from '../isPositive';
import { areSharesWhole, type CoinShare } from '../rebalance/shares';

export interface RecurringForm {
  symbol: Pick<ExchangeSymbol, 'base' | 'quote'>;
  /** Spent at each purchase, in the quote coin. */
  amount: string;
  /** In seconds. */
  interval: string;
  /** Above this price nothing is bought; empty for none. */
  priceLimit: string;
  /** Several coins share each purchase. */
  coins?: readonly CoinShare[];
}

/** A part of a sum, with the decimals of money. */
const partOf = (amount: string, percent: string) =>
  new SafeDecimal(amount).times(percent).div(100).toDecimalPlaces(2, SafeDecimal.ROUND_FLOOR).toFixed();

/** It throws what is wrong with the form. */
export const getRecurringRequest = ({ symbol, amount, interval, priceLimit, coins }: RecurringForm) => {
  if (!isPositive(amount)) throw invalidForm($st('grid_error_invest'));
  const { base, quote } = symbol;
  const every = Number(interval);
  if (!coins)
    return {
      type: ExchangeOrderType.aip,
      base,
      quote,
      interval: every,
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
      interval: every,
      per_volume: partOf(amount, percent),
    })),
  };
};
