import { type OneClickOrder } from './OneClickOrder';

/** By default, a long position of 1 coin, opened at 500 with a margin of 100. */
export const order = (more: Partial<OneClickOrder> = {}): OneClickOrder => ({
  hm_order_id: '1',
  status: 'open',
  create_time: 1,
  base: 'BTC.PERP',
  quote: 'USDT',
  side: 'BUY',
  sideForUI: 'BUY',
  symbolMode: 'normal',
  symbolForUI: { base: 'BTC.PERP', quote: 'USDT', precision: 2 },
  leverage: '5',
  quote_invest: '100',
  quote_amount: '100',
  transfer_in: '0',
  transfer_out: '0',
  qty_long: '1',
  qty_short: '0',
  active_position_avg_price: '500',
  ...more,
});

/** Changes the position of `order()` into a short one. */
export const short = { side: 'SELL', sideForUI: 'SELL', qty_long: '0', qty_short: '-1' } as const;
