import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { isFull, type Limits } from '@/earn/products/earnKinds';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface Asked {
  /** As it was typed; nothing typed is no problem. */
  amount: string;
  limits: Limits;
  coin: string;
  /** What is typed beyond these would not be invested. */
  decimals?: number;
}

/** A limit that isn't told stops nobody here: the service knows it. */
const known = (limit: SafeDecimal, otherwise: number) => (limit.isNaN() ? new SafeDecimal(otherwise) : limit);

const show = (value: SafeDecimal) => $num(value, { precision: 8 });

/** Why an amount can't be invested or redeemed, for the user. */
export const amountProblem = ({ amount, limits, coin, decimals = 8 }: Asked): string | undefined => {
  if (!amount) return undefined;
  const { available, isHolding } = limits;
  const [min, max] = [known(limits.min, 0), known(limits.max, Infinity)];
  const wanted = new SafeDecimal(amount);
  // What is shown is all that can be typed: more would leave a rest that nobody sees.
  const isTooFine = wanted.decimalPlaces() > decimals;
  const tooFine = $st('withdraw.limit.precision', { precision: decimals });
  const range = {
    min: show(limits.min),
    max: show(limits.max),
    currency: SymbolDataProvider.getCoinDisplay(coin),
  };
  if (isHolding) {
    if (!max.greaterThan(0)) return $st('fsa_redeem_without_any_invest');
    if (wanted.equals(max)) return undefined;
    if (isTooFine) return tooFine;
    if (wanted.lessThan(min) || wanted.greaterThan(max) || !wanted.greaterThan(0))
      return $st('flexible_redeem_range', range);
    // Either nothing stays, or enough.
    return max.minus(wanted).lessThan(min) ? $st('earn_redeem_below_least') : undefined;
  }
  if (isFull(limits)) return $st('fund_not_sold_out');
  if (wanted.lessThan(min) || !wanted.greaterThan(0) || wanted.greaterThan(max))
    return max.isFinite() ? $st('dual_fixed_invest_range', range) : $st('earn_invest_least', range);
  if (isTooFine) return tooFine;
  return available && wanted.greaterThan(available) ? $st('available_balance_not_enough') : undefined;
};
