import { isPositive } from '@/bot/isPositive';
import { calcMTGDiyMinInvest, calculateMartingaleMinInvest } from '@/bot/martingale/minimum';
import { useMTGMultiMinInvest } from '@/bot/martingale/multiMinimum';
import { martingaleTerms } from '@/bot/martingale/request';
import { toNumberOrZero } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { martingaleOf } from './martingaleDraft';

type Bot = ReturnType<typeof martingaleOf>;

/**
 * Minimum for a single coin, from the limits of its pair. Undefined without a price or limits. `table` contains the orders if the
 * user has defined each of them. Otherwise, each is `volumeScale` times as large as the one before.
 */
const pairMinimumOf = (
  { coins: [pair], table: customOrders, safetyOrders, volumeScale = '' }: Bot,
  price: Numeric,
) => {
  if (!pair || !price) return undefined;
  const minInvestment = customOrders
    ? calcMTGDiyMinInvest(pair, customOrders, price)
    : calculateMartingaleMinInvest(pair, toNumberOrZero(safetyOrders), volumeScale, price);
  return isPositive(minInvestment) ? minInvestment : undefined;
};

/**
 * Returns a function for the minimum investment of a martingale, a bot that buys more after each fall of the price, at the given
 * price. Its result is undefined while unknown.
 */
export const useMinInvestAt = (
  bot: Bot,
  { isMulti, precision }: { isMulti: boolean; precision?: number },
) => {
  const { minInvestment: serverMinimum } = useMTGMultiMinInvest(
    // `martingaleTerms` doesn't use `minInvest` and `available`, but the type of the form requires them.
    martingaleTerms({ ...bot, minInvest: '', available: '' }),
    precision,
  );
  return (price: Numeric) => {
    if (isMulti) return serverMinimum;
    const pairMinimum = pairMinimumOf(bot, price);
    // The pair's limits can be stricter than the server's minimum, and apply alone while that is loading.
    if (!serverMinimum || !pairMinimum) return serverMinimum || pairMinimum;
    return SafeDecimal.max(new SafeDecimal(serverMinimum), new SafeDecimal(pairMinimum)).toFixed();
  };
};
