import { expect, test } from 'vitest';
import { GridStopType } from '@/base/trade/orderTypes';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { stopEntry } from './stopEntry';

// Coin-margined pairs are displayed inverted: while the displayed price falls, the traded one rises.
test.each(Object.values(GridStopType))(
  'inverts the direction of a stop for a coin-margined grid, also for type %s',
  (stop_type) => {
    const pair = { base: 'USDT.PERP', quote: 'BTC', trend: 'short', mode: GridFuturesMode.coin_m } as const;
    // "-1": the displayed price must fall past the stop. `price` has another meaning for each type, but no effect on the direction.
    const stop = { stop_type, price: '-0.1', direction: '-1' };
    expect(stopEntry('stop-loss', stop, pair)).toMatchObject({ direction: 1 });
    expect(stopEntry('stop-loss', stop, { ...pair, mode: GridFuturesMode.normal })).toMatchObject({
      direction: -1,
    });
  },
);
