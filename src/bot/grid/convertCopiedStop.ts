import { GridStopType, type ReceivedStopType } from '@/base/trade/orderTypes';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { isProfitStop, profitStops } from './stopKinds';

/**
 * Converts the stop of a copied grid for the new one. `investment` is that of the copied grid. If another user has published it,
 * amounts become fractions of it, as the new investment may differ. If it is unknown, the stop is removed: its level is 0.
 */
export const convertCopiedStop = <Kind extends ReceivedStopType>(
  { isPublished }: Pick<ExchangeOrder, 'isPublished'>,
  { kind, level }: { kind: Kind; level: number | string },
  investment: number,
): { kind: Kind | 'profit_ratio'; level: number | string } => {
  if (!isPublished || !isProfitStop(kind) || kind === GridStopType.profit_ratio) return { kind, level };
  const investmentShare = profitStops[kind].shareOf(level, investment)?.toDecimalPlaces(4);
  return {
    kind: GridStopType.profit_ratio,
    level: investmentShare?.isFinite() ? investmentShare.toNumber() : 0,
  };
};

/** Converts both stops of a published grid as `convertCopiedStop` does. `investment` defaults to that in `grid`. */
export const withConvertedStops = (
  order: Pick<ExchangeOrder, 'isPublished'>,
  grid: FuturesGridOrder,
  investment = grid.totalCost,
): FuturesGridOrder => {
  // In the records of grids, `trailing…` is the level of the take-profit, and `stop…` that of the stop-loss.
  const { profit_stop_type, trailing_for_ui, loss_stop_type, stop_for_ui } = grid;
  const profit = convertCopiedStop(order, { kind: profit_stop_type, level: trailing_for_ui }, investment);
  const loss = convertCopiedStop(order, { kind: loss_stop_type, level: stop_for_ui }, investment);
  return {
    ...grid,
    profit_stop_type: profit.kind,
    trailing_for_ui: profit.level,
    loss_stop_type: loss.kind,
    stop_for_ui: loss.level,
  };
};
