import { expect, test } from 'vitest';
import { hedgeClosePriceOf } from '@/bot/card/presentations/hedgeGrids';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { endReason, isClosedByUser } from './endReason';

const hedge = (long: object, short: object) => {
  const bot = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'future_hedge_grid',
    base: 'BTC.PERP',
    quote: 'USDT',
    status: 'canceled',
    hm_order_data: {
      reason_by: 'user_cancel',
      long: { status: 'canceled', ...long },
      short: { status: 'canceled', ...short },
    },
  });
  if (!bot?.exchangeGridV4FuturesHedgeGridOrder) throw new Error('This is no hedge');
  return bot;
};

// The sides of a hedge can end at different times, for different reasons and at different prices.
test.each([
  [
    { reason_by: 'loss_stop' },
    { reason_by: 'user_cancel' },
    'Stop-loss reached (Long grid)\nClosed by you (Short grid)',
  ],
  [{ reason_by: 'loss_stop' }, { reason_by: 'loss_stop' }, 'Stop-loss reached'],
  // Without reasons of the sides, that of the bot applies.
  [{}, {}, 'Closed by you'],
])('names why the sides of an ended hedge have closed: %o, %o', (long, short, name) => {
  expect(endReason(hedge(long, short))?.name).toBe(name);
});

test.each([
  ['user_cancel', {}, true],
  ['loss_stop', {}, false],
  ['force_liquidation', {}, false],
  // Completed, such as after all rounds.
  [undefined, {}, false],
  // An error has stopped the bot, which keeps its funds until the user gives it up.
  ['user_cancel', { can_retry: true }, false],
])('recognizes bots that the user has closed, by reason and data: %s, %o', (reason_by, data, isClosed) => {
  const bot = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'grid',
    base: 'BTC',
    quote: 'USDT',
    status: 'canceled',
    hm_order_data: { reason_by, ...data },
  });
  expect(bot && isClosedByUser(bot)).toBe(isClosed);
  // The user has closed only one side of this hedge.
  expect(isClosedByUser(hedge({ reason_by: 'loss_stop' }, { reason_by: 'user_cancel' }))).toBe(false);
});

test("doesn't claim that the user has closed a strategy of a copied leader", () => {
  const strategy = { orderType: 'future_grid_v4', state: 'canceled', copy_bot_order_id: '7' } as const;
  expect(endReason({ ...strategy, msg: 'user_cancel' })?.name).toBe('Closed');
  expect(endReason({ ...strategy, msg: 'canceled' })?.name).toBe('Closed');
  expect(endReason({ ...strategy, msg: 'loss_stop' })?.name).toBe('Stop-loss reached');
});

test.each([
  [{ close_time: 1e12, closed_price: '90' }, { close_time: 2e12, closed_price: '110' }, 110],
  [{ close_time: 2e12, closed_price: '90' }, { close_time: 1e12, closed_price: '110' }, 90],
  // It is unknown which price was the last.
  [{ closed_price: '90' }, { closed_price: '110' }, 0],
])('an ended hedge has closed at the price of its last side: %o, %o', (long, short, price) => {
  const record = hedge(long, short).exchangeGridV4FuturesHedgeGridOrder;
  expect(record && hedgeClosePriceOf(record)).toBe(price);
});
