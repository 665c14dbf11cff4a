/*
 * Checks which event a bot announces next and how far the countdown to it has run. Each bot starts
 * as a raw record and passes through the real conversion, so a case covers the reading of the
 * record, the choice of the event and the arithmetic together. The first test feeds the result of
 * `nextEventOf` into `progressAt`; the others check when there is an event at all and which
 * balance it needs.
 */
import { expect, test } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { Data } from '@/network/answer/fields';
import { hour } from '@/network/clock/spans';
import { nextEventOf, progressAt } from './progress';

/**
 * Months count from 0, so this is midnight UTC on 1 June 2026. A fixed day works because
 * `progressAt` gets the time as an argument.
 */
const start = Date.UTC(2026, 5, 1);
/**
 * `data` is spread after `status`, so a case can replace "running". Without `lastTrade`, the field
 * stays undefined, as for a bot that hasn't traded yet.
 */
const botOf = (hm_order_type: string, data: Data, lastTrade?: number) => {
  const bot = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type,
    base: 'BTC',
    quote: 'USDT',
    status: 'open',
    create_time: start,
    // In seconds, unlike the other times.
    last_trade_timestamp: lastTrade && lastTrade / 1000,
    hm_order_data: { status: 'running', ...data },
  });
  if (!bot) throw new Error('This is no bot');
  return bot;
};
// "aip" purchases regularly ("enhanced_aip": several coins); "twap" splits an order into parts.
const daily = { interval: 86_400, per_volume: '20' };
// 30 in each of 20 parts.
const twapSettings = { interval: 7200, total_volume: '600', total_times: 20 };
const twapPurchase = { ...twapSettings, side: 'buy' };

// Name, bot, hours since the start, expected progress, and a part of the expected text.
test.each<[string, ReturnType<typeof botOf>, number, number, string]>([
  ['just created', botOf('aip', daily), 0, 0, 'In 24 h 00 min 00 s: BTC for 20 USDT'],
  ['after a first purchase that was left out', botOf('aip', daily), 6, 0.25, 'In 18 h'],
  ['before a later start', botOf('aip', { ...daily, start_time: start + 72 * hour }), 6, 0, 'In 66 h'],
  ['six hours after the last purchase', botOf('aip', daily, start), 6, 0.25, 'In 18 h'],
  ['more than a day ahead', botOf('aip', { ...daily, interval: 2 * 86_400 }, start), 12, 0.25, 'In 36 h'],
  ['late', botOf('aip', daily, start), 24.01, 1, 'In 00 h 00'],
  ['after one that was left out', botOf('aip', daily, start), 30, 0.25, 'In 18 h'],
  [
    'the earlier one of two coins',
    botOf('enhanced_aip', {
      coins: [
        { ...daily, base: 'ETH', next_time: start + 20 * hour },
        { ...daily, base: 'SOL', next_time: start + 12 * hour },
      ],
    }),
    0,
    0.5,
    'SOL',
  ],
  [
    'two coins at the same time',
    botOf('enhanced_aip', {
      coins: [
        { ...daily, base: 'ETH', next_time: start + 12 * hour },
        { ...daily, base: 'SOL', next_time: start + 12 * hour },
      ],
    }),
    0,
    0.5,
    'ETH, SOL for 40 USDT',
  ],
  [
    'an order in parts, long after its start',
    botOf('twap', twapPurchase, start + 10 * hour),
    11.5,
    0.75,
    'In 30 min: BTC for 30 USDT',
  ],
  ['a sale in parts', botOf('twap', { ...twapSettings, side: 'sell' }), 0, 0, 'In 02 h 00 min: 30 BTC sold'],
])('shows the progress and the remaining time until the next trade: %s', (_, bot, hours, progress, text) => {
  const next = nextEventOf(bot);
  if (!next) throw new Error('Nothing comes next');
  // Fractions of an hour matter: 24.01 hours are 36 seconds past a daily purchase. That is within
  // the minute of tolerance, so the purchase is late and not yet missed, and the progress stays at
  // 1.
  const state = progressAt(next, start + hours * hour);
  // An exact comparison works because the expected fractions have exact binary forms. For the
  // order in parts, 11.5 - 10 = 1.5 of 2 hours give 0.75.
  expect(state.progress).toBe(progress);
  expect(next.textFor(state.left)).toContain(text);
});

test('announces no purchase while the bot is paused or being closed', () => {
  const bot = botOf('aip', daily, start);
  // Shows that the unchanged bot has an event, so that the changed field alone explains the
  // missing ones below.
  expect(nextEventOf(bot)).toBeDefined();
  expect(nextEventOf({ ...bot, state: 'canceling' })).toBeUndefined();
  expect(nextEventOf({ ...bot, innerStatus: 'paused' })).toBeUndefined();
});

test('only purchases that the account pays for need its balance', () => {
  const plan = botOf('aip', daily);
  expect(nextEventOf(plan)?.fromBalance).toEqual({ coin: 'USDT', amount: 20 });
  // A lead bot pays for its strategies.
  expect(nextEventOf({ ...plan, copy_bot_order_id: '2' })?.fromBalance).toBeUndefined();
});

// 50 is the sum of 20 for ETH and 30 for BTC. With a limit on BTC, only the 20 for ETH remain.
test.each([
  ['all purchases without a price limit', '', 50],
  ['no purchase that its price limit may leave out', '10000', 20],
])('the next order needs money for %s', (_, price_limit, amount) => {
  const coins = [
    { ...daily, base: 'ETH' },
    { ...daily, base: 'BTC', per_volume: '30', price_limit },
  ];
  expect(nextEventOf(botOf('enhanced_aip', { coins }))?.fromBalance?.amount).toBe(amount);
});

// `nextEventOf` takes no time, so these locks are set relative to the real clock. An hour on
// either side leaves ample room for a slow run.
test('counts down to the end of a lock only until then, even if the grid continues', () => {
  const lockedUntil = (time: number) => botOf('future_grid_v4', { locked_order: true, lock_end_time: time });
  expect(nextEventOf(lockedUntil(Date.now() + hour))).toBeDefined();
  expect(nextEventOf(lockedUntil(Date.now() - hour))).toBeUndefined();
});
