import { firstOf } from './changesForTests';

/** Returns a running bot that counts in USDT, and whose position is large enough to be reduced. */
export const runningBotForTests = (type: string) =>
  firstOf(
    type,
    ({ quote, innerStatus, exchangeGridV4FuturesOrder: grid }) =>
      quote === 'USDT' && innerStatus === 'running' && !(grid && Math.abs(grid.position * grid.low) < 200),
  );
