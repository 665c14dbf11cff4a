import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** The two grids of a hedge, each named for the way in which it gains. */
export const hedgeSides = ['long', 'short'] as const;
export type HedgeSide = (typeof hedgeSides)[number];
/** That with which a hedge is shown first: it can have one only. */
export const firstSideOf = ({
  exchangeGridV4FuturesHedgeGridOrder: hedge,
}: Pick<ExchangeOrder, 'exchangeGridV4FuturesHedgeGridOrder'>): HedgeSide =>
  hedge && !hedge.long ? 'short' : 'long';
export const legNames = { long: 'hedge_grid_add_bot_long', short: 'hedge_grid_add_bot_short' } as const;
