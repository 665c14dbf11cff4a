import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { isPositive } from '@/bot/isPositive';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { useGridEstimates } from '@/bot/screens/create/futuresGrid/useGridEstimates';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type HedgeLeg, hedgeRequest, remainingLimitFor } from './hedgeRequest';
import { useHedgeInfo } from './useHedgeInfo';
import type { LegContext } from './useLeg';

export const isRangeComplete = ({ range }: HedgeLeg) => Object.values(range).every(isPositive);

interface LegOfBot extends Pick<LegContext, 'side' | 'hedge' | 'symbol'> {
  /** Server type of the whole bot. */
  type: string;
}

/**
 * Estimates for one grid of a hedge, and the limits for its investment. The server has two maximums: one for this grid alone, and
 * one for the sum of both grids.
 */
export const useLegEstimates = (leg: HedgeLeg, { side, hedge, type, symbol }: LegOfBot) => {
  const st = useStr();
  const num = useNum();
  const {
    fee,
    profit,
    minInvestment,
    maxInvestment: maxOfGrid,
  } = useGridEstimates(
    // The extra margin belongs to the whole bot, and this form has no trigger price.
    { ...leg, extraMargin: '', trigger: '' },
    symbol,
    // The displayed pair is the traded one, as hedges don't support coin-margined pairs.
    symbol,
  );
  const { maxInvestment: maxOfBoth } = useHedgeInfo(
    isRangeComplete(leg)
      ? hedgeRequest(
          type,
          // The limit doesn't depend on the investment: leaving it out avoids requests while the user types.
          { long: hedge.long, short: hedge.short, extraMargin: '', [side]: { ...leg, invest: '' } },
          symbol,
        )
      : undefined,
    symbol,
  );
  /** What the other grid leaves of `maxOfBoth`. */
  const remaining = remainingLimitFor(side, hedge, maxOfBoth);

  const checkMaxOfBoth = (): string | undefined => {
    const amount = num(maxOfBoth, {
      precision: investmentDecimals(symbol),
      coin: symbol.quoteDisplay,
      rounding: 'floor',
    });
    const isTooMuch = remaining?.lessThan(leg.invest);
    const otherSide = side === 'long' ? 'short' : 'long';
    // A single grid shares its maximum with no other, so the text names only one.
    if (!hedge[otherSide]) return isTooMuch ? st('running_amount_most', { amount }) : undefined;
    const isNothingPossible = isPositive(minInvestment) && remaining?.lessThan(minInvestment);
    if (isNothingPossible)
      return st('hedge_grid_add_bot_max_invest_tips_v2', { max: amount, first: otherSide });
    return isTooMuch ? st('hedge_grid_too_much', { amount }) : undefined;
  };
  return {
    fee,
    profit,
    minInvestment,
    /** The lower one of both maximums. Empty while loading. */
    maxInvestment:
      remaining && isPositive(maxOfGrid) ? SafeDecimal.min(remaining, maxOfGrid).toFixed() : maxOfGrid,
    /** Error text if both grids together exceed their maximum. */
    sharedLimitProblem: checkMaxOfBoth(),
  };
};
