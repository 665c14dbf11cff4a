/*
 * Checks the status line of the bot card's header, and the end reasons that it shares with the
 * bot's details. Most tests build a record as the server sends it and pass it through the real
 * conversion, so they cover the reading of fields as well as the wording. The hook then runs once,
 * and its text is compared with English texts whose parts are joined by " · ". Tests about
 * durations share one period of a day and vary what is known about the start within it.
 */
import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { endReason } from '@/bot/detail/endReason';
import { typesWhere } from '@/bot/kinds/kinds';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { hour, minute } from '@/network/clock/spans';
import { useBotStatusText } from './BotCardHeader';

/**
 * `record` is spread last, so a test can replace the default pair, for example with the base
 * "BTC.PERP". `hm_order_data` holds the fields of the bot itself, `record` those around it.
 */
const botOf = (hm_order_type: string, hm_order_data: object, record: object) => {
  const bot = convertToExchangeOrder({
    hm_order_type,
    hm_order_id: '1',
    base: 'BTC',
    quote: 'USDT',
    hm_order_data,
    ...record,
  });
  // Stops with the type's name, as a test over many kinds would otherwise fail without telling
  // which one wasn't read.
  if (!bot) throw new Error(`${hm_order_type} can't be read`);
  return bot;
};
/**
 * Leaves out `hasTips`, which is false by default. With tips, the header would omit "Waiting to
 * start", which some tests below expect.
 */
const statusTextOf = (bot: ExchangeOrder) => renderHook(() => useBotStatusText(bot)).result.current;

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
      const data = { hm_order_id: '1', strategy_state: 'closed', reason_by };
      // Has no `close_time` on purpose: with a closing time, the date would follow the reason, and
      // `at(-1)` would pick the date.
      const bot = botOf(type, data, { status: 'canceled' });
      // The header ends with the reason, after the kind of bot and how long it ran.
      return { type, headerText: statusTextOf(bot).split(' · ').at(-1), detailsText: endReason(bot)?.name };
    });
    // Comparing the mismatches with an empty list makes a failure show each affected type with
    // both of its texts, instead of stopping at the first.
    expect(
      reasons.filter(({ headerText, detailsText }) => headerText !== name || detailsText !== name),
    ).toEqual([]);
  },
);

test('names the reason that a closed dual bot has on its own page', () => {
  // Instead of a `reason_by`, these bots have a `sub_state`.
  const data = { sub_order_type: 'price_limit', strategy_state: 'closed', sub_state: 'user_closed' };
  // The header turns to the dual reason only if `endReason` gives no name, and to the plain state
  // after that.
  expect(statusTextOf(botOf('dual_auto', data, { status: 'filled' }))).toContain('Closed by you');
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
  // The duration of an open bot is counted up to now, so the creation time must be relative too.
  // The pattern accepts any digit before "min", so the test doesn't depend on the exact minute.
  const bot = botOf('martingale', { status: step }, { status, create_time: Date.now() - 5 * minute });
  expect(statusTextOf(bot)).toMatch(text);
});

test.each([
  // The record can already have the first step of the start.
  ['open', 'prepare', 'Spot grid · Waiting to start'],
  ['canceling', 'prepare', 'Spot grid'],
  ['open', 'unlockCurrency', 'Spot grid · Giving its money back'],
])(
  'describes a grid whose trigger price was not reached, with the status "%s" and the step "%s"',
  (status, step, text) => {
    // A step text comes before the check for waiting, which is why "unlockCurrency" is named
    // although the trigger price wasn't reached. Without a step text, a closing bot that never
    // started gets no second part, so only "Spot grid" remains.
    const data = { status: step, condition: '70000', condition_triggered: false };
    expect(statusTextOf(botOf('grid_v5', data, { status }))).toBe(text);
  },
);

/**
 * Noon to noon in local time, as months count from 0 and these arguments aren't UTC. The date
 * stays clear of midnight, and the 24 hours give "ran 1 d".
 */
const dayOfRunning = {
  create_time: new Date(2027, 0, 1, 12).getTime(),
  close_time: new Date(2027, 0, 2, 12).getTime(),
};

test.each([
  [{}, 'Futures grid · Closed by you · 2027/01/02 · ran 1 d'],
  // It waited for a part of this day.
  [{ condition: '100', condition_triggered: true }, 'Futures grid · Closed by you · 2027/01/02'],
  [{ condition: '100', condition_triggered: false }, 'Futures grid · Closed by you · 2027/01/02'],
  [{ open_position_buy_limit: '100' }, 'Spot grid · Closed by you · 2027/01/02', 'grid_v5'],
])('says how long a grid ran only if it started at once: %o', (start, text, type = 'future_grid_v4') => {
  // `start` decides the result: without a condition or buy limit, the bot started when it was
  // created, and the duration is shown. Otherwise the text ends with the date.
  const data = { open_price: '100', ...start, reason_by: 'user_cancel' };
  const base = type === 'grid_v5' ? 'BTC' : 'BTC.PERP';
  const bot = botOf(type, data, { base, status: 'canceled', ...dayOfRunning });
  // The header joins the words of the duration with non-breaking spaces. They are replaced here so
  // that the expected texts can use plain ones.
  expect(statusTextOf(bot).replaceAll('\u00A0', ' ')).toBe(text);
});

test('omits the running time of a bot that has waited for its trigger price for an unknown time', () => {
  const data = { condition: '100', condition_triggered: true };
  // The trigger has fired, so the bot no longer counts as waiting, but the record doesn't say
  // when. Neither a step nor a duration is left, only the kind.
  const bot = botOf('martingale', data, { status: 'open', create_time: dayOfRunning.create_time });
  expect(statusTextOf(bot)).toBe('Martingale');
});

test.each([
  ['open', { is_waiting_limit: true }, 'One-click position · Waiting to start'],
  ['canceled', { reason_by: 'CANCEL_TRIGGER' }, 'One-click position · Cancelled · 2027/01/02'],
  ['canceled', { reason_by: 'MANUAL' }, 'One-click position · Closed by you · 2027/01/02 · ran 1 d'],
])('says how long a position was open only if it was opened: %s, %o', (status, data, text) => {
  // An open position must not get a closing time. Both closed rows have the same times, so only
  // the reason can make the difference between them.
  const times = status === 'open' ? { create_time: dayOfRunning.create_time } : dayOfRunning;
  const position = botOf('futures_lite', data, { base: 'BTC.PERP', status, ...times });
  expect(statusTextOf(position).replaceAll('\u00A0', ' ')).toBe(text);
});

/**
 * Creation is hour 0 and closing hour 24: a start at hour 20 leaves 4 h, and one at hour 18 leaves
 * 6 h. Hour 30 is after the closing, so that bot never started and its text ends with the date.
 */
const hourAfterCreation = (hours: number) => dayOfRunning.create_time + hours * hour;
test.each([
  // The coin whose price has started the portfolio was removed later.
  [
    'smart_rebalance',
    { portfolio: [{ base: 'BTC', trigger_time: hourAfterCreation(20), is_deleted: true }, { base: 'ETH' }] },
    /ran 4 h$/,
  ],
  ['aip', { start_time: hourAfterCreation(18) }, /ran 6 h$/],
  ['aip', { start_time: hourAfterCreation(30) }, /2027\/01\/02$/],
])('counts the running time of a %s from its later start: %o', (type, data, text) => {
  const bot = botOf(type, data, { status: 'canceled', ...dayOfRunning });
  expect(statusTextOf(bot).replaceAll('\u00A0', ' ')).toMatch(text);
});

test('a spot grid that was closed while it waited for its opening limit never ran', () => {
  // The trigger was reached here, unlike in the waiting cases above. What tells that the grid
  // never opened is the open price of 0 together with the empty trade history.
  const data = { open_price: '0', trx_history: 0, condition_triggered: true, reason_by: 'user_cancel' };
  expect(statusTextOf(botOf('grid_v5', data, { status: 'canceled', ...dayOfRunning }))).not.toContain('ran');
});
