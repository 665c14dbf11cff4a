import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { hasNoCapacity, type Limits } from '@/earn/products/amountLimits';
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

/** False if the amount is `NaN`. */
const isWithin = (amount: SafeDecimal, min: SafeDecimal, max: SafeDecimal) =>
  amount.greaterThan(0) && amount.greaterThanOrEqualTo(min) && amount.lessThanOrEqualTo(max);

const decimalsProblem = (amount: SafeDecimal, decimals: number) =>
  // More decimals than are displayed would leave an invisible rest behind.
  amount.decimalPlaces() > decimals ? $st('withdraw.limit.precision', { precision: decimals }) : undefined;

type Input = Required<Omit<AmountInput, 'amount'>> & { amount: SafeDecimal };

const redemptionProblem = ({ amount, limits, coin, decimals }: Input): string | undefined => {
  const [min, holding] = [orDefault(limits.min, 0), orDefault(limits.max, Infinity)];
  if (!holding.greaterThan(0)) return $st('fsa_redeem_without_any_invest');
  // The whole holding can be redeemed even if it is below the minimum.
  if (amount.equals(holding)) return undefined;
  // Otherwise, a minimum must stay invested. If that leaves too little to redeem, only the whole holding can be redeemed.
  const maxPart = holding.minus(orDefault(limits.minRemainder, 0));
  const range = rangeTexts(limits, coin, decimals);
  if (maxPart.lessThan(min) || !maxPart.greaterThan(0))
    return $st('earn_redeem_whole', { amount: range.max, currency: range.currency });
  const problem = decimalsProblem(amount, decimals);
  if (problem) return problem;
  return isWithin(amount, min, maxPart)
    ? undefined
    : $st('flexible_redeem_range', { ...range, max: formatAmount(maxPart), total: range.max });
};

const investmentProblem = ({ amount, limits, coin, decimals }: Input): string | undefined => {
  // The text doesn't say "sold out": perhaps only this user has reached their limit.
  if (hasNoCapacity(limits)) return $st('earn_limit_reached');
  const [min, max] = [orDefault(limits.min, 0), orDefault(limits.max, Infinity)];
  if (!isWithin(amount, min, max)) {
    const range = rangeTexts(limits, coin, decimals);
    if (max.equals(min)) return $st('earn_invest_exact', range);
    return max.isFinite() ? $st('dual_fixed_invest_range', range) : $st('earn_invest_least', range);
  }
  const problem = decimalsProblem(amount, decimals);
  if (problem) return problem;
  const { available } = limits;
  return available && amount.greaterThan(available) ? $st('available_balance_not_enough') : undefined;
};

/** Why an amount can't be invested or redeemed, for the user. */
export const amountProblem = ({ amount, limits, coin, decimals = 8 }: AmountInput): string | undefined => {
  if (!amount) return undefined;
  const findProblem = limits.isRedemption ? redemptionProblem : investmentProblem;
  return findProblem({ amount: new SafeDecimal(amount), limits, coin, decimals });
};
