/**
 * Adds the owner to a button's accessible name, such as "Cancel, BTC/USDT, buy 0.1 at 60,000". The visible text comes first, as
 * voice control requires.
 */
export const actionLabel = (action: string, ...owner: readonly (string | undefined)[]) =>
  [action, ...owner].filter(Boolean).join(', ');
