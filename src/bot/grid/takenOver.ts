import { GridStopType } from '@/base/trade/orderTypes';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * How a new grid takes over the stop of another one. Money suits an investment of its size alone: from a stranger's grid it
 * comes as a part of that, and not at all where nobody knows it.
 */
export const takenOver = (
  { isPublished }: Pick<ExchangeOrder, 'isPublished'>,
  { kind, level }: { kind: GridStopType; level: number | string },
  invested: number,
) => {
  if (!isPublished || kind !== GridStopType.profit_amount) return { kind, level };
  const part = new SafeDecimal(level).div(invested).toDecimalPlaces(4).toNumber();
  return { kind: GridStopType.profit_ratio, level: Number.isFinite(part) ? part : 0 };
};
