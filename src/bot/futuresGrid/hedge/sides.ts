import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** The two grids of a hedge, named after the direction in which they profit. */
export const hedgeSides = ['long', 'short'] as const;
export type HedgeSide = (typeof hedgeSides)[number];
/** Initially selected side: long, unless only the short grid is running, or the hedge has no long one. */
export const firstSideOf = ({
  exchangeGridV4FuturesHedgeGridOrder: hedge,
}: Pick<ExchangeOrder, 'exchangeGridV4FuturesHedgeGridOrder'>): HedgeSide => {
  const { long, short } = hedge ?? {};
  return short && !long?.isRunning && (short.isRunning || !long) ? 'short' : 'long';
};
/** Text ids of the names. */
export const hedgeSideNames = { long: 'hedge_grid_add_bot_long', short: 'hedge_grid_add_bot_short' } as const;
