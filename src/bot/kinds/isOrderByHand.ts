/** Orders by hand come along with the bots. */
const ordersByHand: ReadonlySet<unknown> = new Set(['spot_lite']);

/** Whether what the servers list or count among the bots is an order by hand, by their name for its kind. */
export const isOrderByHand = (kind: unknown): boolean => ordersByHand.has(kind);
