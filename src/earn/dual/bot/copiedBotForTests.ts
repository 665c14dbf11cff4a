import type { DualAutoBotOrder } from './autoTerms';

/** A closed copy of another user's bot that bought and sold in cycles. */
export const copiedBot: DualAutoBotOrder = {
  hm_order_id: '1',
  hm_order_type: 'dual_auto',
  sub_order_type: 'adv_cycle_buy',
  base: 'BTC',
  currency: 'USDT',
  strategy_state: 'closed',
  sub_state: 'user_closed',
  create_time: 0,
  close_price: '100000',
  origin_invest_amount: '400',
  auto_static: { investment: '400' },
  copy_from: '7',
  share_ratio: '0.2',
  hold_base_amount: '0',
  hold_currency_amount: '0',
};
