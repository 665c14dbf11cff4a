// Keeps watches of simulated bots up to date with their balances.

import type { TradingDesk } from './tradingDesk';

/** Watches that depend on a bot's balances. Call `restartAll` when these have changed. */
export const createBalanceWatches = () => {
  const restartFunctions = new Set<() => void>();

  const watch: TradingDesk['watchBalances'] = (startWatch) => {
    let cancelCurrent: (() => void) | undefined;
    const stopWatching = () => {
      restartFunctions.delete(restart);
      cancelCurrent?.();
    };
    const restart = () => {
      cancelCurrent?.();
      cancelCurrent = startWatch(stopWatching);
    };
    restartFunctions.add(restart);
    restart();
    return stopWatching;
  };
  return {
    watch,
    restartAll: () => {
      for (const restart of restartFunctions) restart();
    },
  };
};
