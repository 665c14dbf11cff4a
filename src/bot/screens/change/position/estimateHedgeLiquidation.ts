import { catchError, firstValueFrom, of } from 'rxjs';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import { remainingValueOf, totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { hedgeDraftFrom, type HedgeLeg, hedgeRequest } from '@/bot/screens/create/hedgeGrid/hedgeRequest';
import { requestHedgeLiquidation } from '@/bot/screens/create/hedgeGrid/useHedgeInfo';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';

// A hedge consists of a long and a short grid, its legs, which share their margin. So a second grid changes the liquidation price
// of the first one. The server only estimates the liquidation of new hedges. For a running hedge that gets its second grid, the
// request therefore describes a new hedge with both grids.
//
// The profit of the running grid is included as extra margin. A loss can't be included, so there is no estimate after one. Only
// losses below 1% of the investment are ignored, as every grid starts with a small loss, its opening fee.

const unknownLiquidation = { liquidation: '--', warning: '' };
const maxIgnoredLoss = 0.01;

/** Extra margin and profit of a running hedge. Undefined if unknown, and after a loss that can't be ignored. */
const extraMarginOf = (bot: ExchangeOrder): number | undefined => {
  const totals = totalsOf(botWithProfit(bot.id).read() ?? bot);
  if (!totals) return undefined;
  const extraMargin = remainingValueOf(totals) - totals.invested;
  if (extraMargin >= 0) return extraMargin;
  return extraMargin > totals.invested * -maxIgnoredLoss ? 0 : undefined;
};

/** Liquidation price and warning for a running hedge with the additional grid `leg`. Unknown if the estimate fails. */
export const estimateHedgeLiquidation = async (
  bot: ExchangeOrder,
  side: HedgeSide,
  leg: HedgeLeg,
  pair: ExchangeSymbol,
) => {
  const margin = extraMarginOf(bot);
  if (margin === undefined) return unknownLiquidation;
  const extraMargin = margin > 0 ? new SafeDecimal(margin).toFixed(2, SafeDecimal.ROUND_DOWN) : '';
  const wholeHedge = { ...hedgeDraftFrom(bot), [side]: leg, extraMargin };
  return firstValueFrom(
    requestHedgeLiquidation(hedgeRequest(bot.orderType, wholeHedge, pair), pair).pipe(
      catchError(() => of(unknownLiquidation)),
    ),
  );
};
