import { isPositive } from '@/bot/isPositive';
import { calcMTGDiyMinInvest, calculateMartingaleMinInvest } from '@/bot/martingale/minimum';
import { useMTGMultiMinInvest } from '@/bot/martingale/multiMinimum';
import { martingaleTerms } from '@/bot/martingale/request';
import { toNumberOrZero } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { martingaleOf } from './martingaleDraft';

type Bot = ReturnType<typeof martingaleOf>;

/** Minimum for a single coin, from the limits of its pair. Undefined without a price or limits. */
const pairMinimumOf = ({ coins: [pair], table, safetyOrders, volumeScale = '' }: Bot, price: Numeric) => {
  if (!pair || !price) return undefined;
  const minInvestment = table
    ? calcMTGDiyMinInvest(pair, table, price)
    : calculateMartingaleMinInvest(pair, toNumberOrZero(safetyOrders), volumeScale, price);
  return isPositive(minInvestment) ? minInvestment : undefined;
};

/** Returns a function for the minimum investment at a price. Its result is undefined while unknown. */
export const useMinInvestAt = (
  bot: Bot,
  { isMulti, precision }: { isMulti: boolean; precision?: number },
) => {
  const { minInvestment: serverMinimum } = useMTGMultiMinInvest(
    // These terms contain no amounts: `minInvest` and `available` are placeholders.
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
