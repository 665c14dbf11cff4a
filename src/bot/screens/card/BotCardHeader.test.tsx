import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { endReason } from '@/bot/detail/endReason';
import { typesWhere } from '@/bot/kinds/kinds';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { minute } from '@/network/clock/spans';
import { useBotStatusText } from './BotCardHeader';

test.each([
  ['user_cancel', 'Closed by you'],
  // Positions use other names than bots, such as MANUAL and TAKEOVER.
  ['MANUAL', 'Closed by you'],
  ['profit_stop', 'Take-profit reached'],
  ['loss_stop', 'Stop-loss reached'],
  ['force_liquidation', 'Liquidated'],
  ['TAKEOVER', 'Liquidated'],
  ['follow_kol', 'Closed with the copied bot'],
])(
  'shows the end reason %s as "%s" on the card and in the details of every kind of bot',
  (reason_by, name) => {
    const reasons = typesWhere(() => true).map((type) => {
      const bot = convertToExchangeOrder({
        hm_order_type: type,
        hm_order_id: '1',
        base: 'BTC',
        quote: 'USDT',
        status: 'canceled',
        hm_order_data: { hm_order_id: '1', strategy_state: 'closed', reason_by },
      });
      if (!bot) throw new Error(`${type} can't be read`);
      const { result } = renderHook(() => useBotStatusText(bot));
      // The header ends with the reason, after the kind of bot and how long it ran.
      return { type, headerText: result.current.split(' · ').at(-1), detailsText: endReason(bot)?.name };
    });
    expect(
      reasons.filter(({ headerText, detailsText }) => headerText !== name || detailsText !== name),
    ).toEqual([]);
  },
);

test('names the reason that a closed dual bot has on its own page', () => {
  const bot = convertToExchangeOrder({
    hm_order_type: 'dual_auto',
    hm_order_id: '1',
    base: 'BTC',
    quote: 'USDT',
    status: 'filled',
    // Instead of a `reason_by`, these bots have a `sub_state`.
    hm_order_data: { sub_order_type: 'price_limit', strategy_state: 'closed', sub_state: 'user_closed' },
  });
  expect(renderHook(() => useBotStatusText(bot!)).result.current).toContain('Closed by you');
});

test('a position that was cancelled before it was opened has the reason "Cancelled"', () => {
  const ended = { orderType: 'futures_lite', state: 'canceled', msg: 'CANCEL_LIMIT' } as const;
  expect(endReason(ended)?.name).toBe('Cancelled');
});

test.each([
  ['open', 'paused', /Paused$/],
  // The record of a closing bot keeps its earlier step.
  ['canceling', 'paused', /\d min$/],
  ['canceling', 'unlockCurrency', /Giving its money back$/],
])('describes a bot with the status "%s" in the step "%s"', (status, step, text) => {
  const bot = convertToExchangeOrder({
    hm_order_type: 'martingale',
    hm_order_id: '1',
    base: 'BTC',
    quote: 'USDT',
    status,
    create_time: Date.now() - 5 * minute,
    hm_order_data: { status: step },
  });
  expect(renderHook(() => useBotStatusText(bot!)).result.current).toMatch(text);
});

test.each([
  // The record can already have the first step of the start.
  ['open', 'prepare', 'Spot grid · Waiting to start'],
  ['canceling', 'prepare', 'Spot grid'],
  ['open', 'unlockCurrency', 'Spot grid · Giving its money back'],
])(
  'describes a grid whose trigger price was not reached, with the status "%s" and the step "%s"',
  (status, step, text) => {
    const bot = convertToExchangeOrder({
      hm_order_type: 'grid_v5',
      hm_order_id: '1',
      base: 'BTC',
      quote: 'USDT',
      status,
      hm_order_data: { status: step, condition: '70000', condition_triggered: false },
    });
    expect(renderHook(() => useBotStatusText(bot!)).result.current).toBe(text);
  },
);

test.each([
  [true, 'Futures grid · Closed by you · 2027/01/02 · ran 1 d'],
  [false, 'Futures grid · Closed by you · 2027/01/02'],
])('says how long a grid ran only if its trigger price was reached: %s', (condition_triggered, text) => {
  const bot = convertToExchangeOrder({
    hm_order_type: 'future_grid_v4',
    hm_order_id: '1',
    base: 'BTC.PERP',
    quote: 'USDT',
    status: 'canceled',
    create_time: new Date(2027, 0, 1, 12).getTime(),
    close_time: new Date(2027, 0, 2, 12).getTime(),
    hm_order_data: { condition: '100', condition_triggered, reason_by: 'user_cancel' },
  });
  expect(renderHook(() => useBotStatusText(bot!)).result.current.replaceAll('\u00A0', ' ')).toBe(text);
});

test.each([
  ['open', { is_waiting_limit: true }, 'One-click position · Waiting to start'],
  ['canceled', { reason_by: 'CANCEL_TRIGGER' }, 'One-click position · Cancelled · 2027/01/02'],
  ['canceled', { reason_by: 'MANUAL' }, 'One-click position · Closed by you · 2027/01/02 · ran 1 d'],
])('says how long a position was open only if it was opened: %s, %o', (status, data, text) => {
  const position = convertToExchangeOrder({
    hm_order_type: 'futures_lite',
    hm_order_id: '1',
    base: 'BTC.PERP',
    quote: 'USDT',
    status,
    create_time: new Date(2027, 0, 1, 12).getTime(),
    close_time: status === 'open' ? undefined : new Date(2027, 0, 2, 12).getTime(),
    hm_order_data: data,
  });
  expect(renderHook(() => useBotStatusText(position!)).result.current.replaceAll('\u00A0', ' ')).toBe(text);
});

test('a spot grid that was closed while it waited for its opening limit never ran', () => {
  const bot = convertToExchangeOrder({
    hm_order_type: 'grid_v5',
    hm_order_id: '1',
    base: 'BTC',
    quote: 'USDT',
    status: 'canceled',
    create_time: Date.UTC(2026, 0, 1),
    close_time: Date.UTC(2026, 0, 2),
    hm_order_data: { open_price: '0', trx_history: 0, condition_triggered: true, reason_by: 'user_cancel' },
  });
  expect(renderHook(() => useBotStatusText(bot!)).result.current).not.toContain('ran');
});
