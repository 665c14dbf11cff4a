/** The two grids of a hedge, each named for the way in which it gains. */
export const hedgeSides = ['long', 'short'] as const;
export type HedgeSide = (typeof hedgeSides)[number];
export const legNames = { long: 'hedge_grid_add_bot_long', short: 'hedge_grid_add_bot_short' } as const;
