import { GridStopType } from '@/base/trade/orderTypes';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isProfitStop, profitStops } from './stopKinds';

/**
 * Converts the stop of another grid for a new one. Amounts of a published grid become fractions of the investment, which may have
 * another size. If the investment is unknown, the stop is removed.
 */
export const convertCopiedStop = <Kind extends GridStopType>(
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
