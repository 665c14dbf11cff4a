import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { hasNoCapacity, type Limits } from '@/earn/products/earnKinds';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface AmountInput {
  /** As typed. An empty amount is no problem. */
  amount: string;
  limits: Limits;
  coin: string;
  /** Maximum number of decimals. */
  decimals?: number;
}

/** Replaces an unknown limit, so that only the server checks it. */
const orDefault = (limit: SafeDecimal, otherwise: number) =>
  limit.isNaN() ? new SafeDecimal(otherwise) : limit;

const show = (value: SafeDecimal) => $num(value, { precision: 8 });

/** Why an amount can't be invested or redeemed, for the user. */
export const amountProblem = ({ amount, limits, coin, decimals = 8 }: AmountInput): string | undefined => {
  if (!amount) return undefined;
  const { available, isHolding } = limits;
  const [min, max] = [orDefault(limits.min, 0), orDefault(limits.max, Infinity)];
  const entered = new SafeDecimal(amount);
  // Users can't type more decimals than are shown: the rest would stay behind unnoticed.
  const isTooFine = entered.decimalPlaces() > decimals;
  const tooFine = $st('withdraw.limit.precision', { precision: decimals });
  const range = {
    min: show(limits.min),
    max: show(limits.max),
    currency: SymbolDataProvider.getCoinDisplay(coin),
  };
  if (isHolding) {
    if (!max.greaterThan(0)) return $st('fsa_redeem_without_any_invest');
    if (entered.equals(max)) return undefined;
    if (isTooFine) return tooFine;
    if (entered.lessThan(min) || entered.greaterThan(max) || !entered.greaterThan(0))
      return $st('flexible_redeem_range', range);
    // A partial redemption must leave at least the minimum.
    return max.minus(entered).lessThan(min) ? $st('earn_redeem_below_least') : undefined;
  }
  if (hasNoCapacity(limits)) return $st('fund_not_sold_out');
  if (entered.lessThan(min) || !entered.greaterThan(0) || entered.greaterThan(max))
    return max.isFinite() ? $st('dual_fixed_invest_range', range) : $st('earn_invest_least', range);
  if (isTooFine) return tooFine;
  return available && entered.greaterThan(available) ? $st('available_balance_not_enough') : undefined;
};
