import { GridStopType, type ReceivedStopType } from '@/base/trade/orderTypes';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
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
  const investmentShare = profitStops[kind].toFraction(level, investment)?.toDecimalPlaces(4);
  return {
    kind: GridStopType.profit_ratio,
    level: investmentShare?.isFinite() ? investmentShare.toNumber() : 0,
  };
};
