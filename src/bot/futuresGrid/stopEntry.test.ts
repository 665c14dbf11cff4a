import { expect, test } from 'vitest';
import { GridStopType } from '@/base/trade/orderTypes';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { stopEntry } from './stopEntry';

test.each(Object.values(GridStopType))(
  'a coin-margined grid that rises for its user falls for its servers: a stop-loss by %s, too',
  (stop_type) => {
    const pair = { base: 'USDT.PERP', quote: 'BTC', trend: 'short', mode: GridFuturesMode.coin_m } as const;
    const stop = { stop_type, price: '-0.1', direction: '-1' };
    expect(stopEntry('stop-loss', stop, pair)).toMatchObject({ direction: 1 });
    expect(stopEntry('stop-loss', stop, { ...pair, mode: GridFuturesMode.normal })).toMatchObject({
      direction: -1,
    });
  },
);
