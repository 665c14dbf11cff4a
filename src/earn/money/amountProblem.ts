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
const orDefault = (limit: SafeDecimal | undefined, fallback: number) =>
  !limit || limit.isNaN() ? new SafeDecimal(fallback) : limit;

const formatAmount = (value: SafeDecimal) => $num(value, { precision: 8 });

/** Limits as texts, for `dual_fixed_invest_range` and similar messages. */
export const rangeTexts = ({ min, max }: Limits, coin: string, decimals = 8) => ({
  // Without a minimum, any amount above 0 is valid.
  min: formatAmount(SafeDecimal.max(min, new SafeDecimal(10).pow(-decimals))),
  max: formatAmount(max),
  currency: SymbolDataProvider.getCoinDisplay(coin),
});

/** Why an amount can't be invested or redeemed, for the user. */
export const amountProblem = ({ amount, limits, coin, decimals = 8 }: AmountInput): string | undefined => {
  if (!amount) return undefined;
  const { available, isHolding } = limits;
  const [min, max] = [orDefault(limits.min, 0), orDefault(limits.max, Infinity)];
  const enteredAmount = new SafeDecimal(amount);
  // More decimals than are displayed would leave an invisible rest behind.
  const hasTooManyDecimals = enteredAmount.decimalPlaces() > decimals;
  const tooManyDecimalsText = $st('withdraw.limit.precision', { precision: decimals });
  const range = rangeTexts(limits, coin, decimals);
  // Limits of a redemption: `max` is the whole holding, which can be redeemed even if it is below the minimum.
  if (isHolding) {
    if (!max.greaterThan(0)) return $st('fsa_redeem_without_any_invest');
    if (enteredAmount.equals(max)) return undefined;
    const maxPart = max.minus(orDefault(limits.minRemainder, 0));
    if (maxPart.lessThan(min) || !maxPart.greaterThan(0))
      return $st('earn_redeem_whole', { amount: range.max, currency: range.currency });
    if (hasTooManyDecimals) return tooManyDecimalsText;
    return enteredAmount.lessThan(min) || enteredAmount.greaterThan(maxPart) || !enteredAmount.greaterThan(0)
      ? $st('flexible_redeem_range', { ...range, max: formatAmount(maxPart), total: range.max })
      : undefined;
  }
  // The limit can be the user's own, while the product isn't sold out.
  if (hasNoCapacity(limits)) return $st('earn_limit_reached');
  if (enteredAmount.lessThan(min) || !enteredAmount.greaterThan(0) || enteredAmount.greaterThan(max)) {
    if (max.equals(min)) return $st('earn_invest_exact', range);
    return max.isFinite() ? $st('dual_fixed_invest_range', range) : $st('earn_invest_least', range);
  }
  if (hasTooManyDecimals) return tooManyDecimalsText;
  return available && enteredAmount.greaterThan(available) ? $st('available_balance_not_enough') : undefined;
};
