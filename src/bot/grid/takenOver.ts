import { GridStopType } from '@/base/trade/orderTypes';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isProfitStop, profitStops } from './stopKinds';

/**
 * How a new grid takes over the stop of another one. Money suits an investment of its size alone: from a stranger's grid it
 * comes as a part of that, and not at all where nobody knows it.
 */
export const takenOver = <Kind extends GridStopType>(
  { isPublished }: Pick<ExchangeOrder, 'isPublished'>,
  { kind, level }: { kind: Kind; level: number | string },
  invested: number,
): { kind: Kind | 'profit_ratio'; level: number | string } => {
  if (!isPublished || !isProfitStop(kind) || kind === GridStopType.profit_ratio) return { kind, level };
  const part = profitStops[kind].shareOf(level, invested)?.toDecimalPlaces(4);
  return { kind: GridStopType.profit_ratio, level: part?.isFinite() ? part.toNumber() : 0 };
};
