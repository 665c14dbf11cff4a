/*
 * Checks the profit shown for simulated bots against the change in the user's balance, the drawn
 * chart or fixed bounds. Each test starts its own exchange, creates a bot, moves prices or the
 * clock, and lets the bot close by a cancel request or its take-profit. Balances must be read
 * before a bot is created, so that the difference covers both investment and payout.
 */
import { expect, test } from 'vitest';
import { day } from '@/network/clock/spans';
import { copyOf } from '../../../sandbox/exchange/bots/copies';
import { drawnProfit, startExchange } from './botExchangeForTests';

test.each(['grid_v5', 'copy_bot'])(
  'a copied %s shows the profit that is paid out, also after closing',
  (type) => {
    const { exchange, create, jump, balance, shown } = startExchange();
    const leader = exchange.holdings.allShared().find(({ kind }) => kind.type === type);
    if (!leader) throw new Error(`Nobody has published a ${type}`);
    const before = balance('USDT');
    const copy = create(type, copyOf(leader, '2000'));
    jump(5 * day);
    // Read before closing, while the leader's share is not yet deducted.
    const running = shown(copy).profit;
    exchange.holdings.act('1', copy.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
    const earned = balance('USDT') - before;
    // For example, a gross profit of 100 gives a share of 10 and earnings of 90, and (90 + 10) /
    // 10 is 10 again. A loss gives a share of 0.
    const paidShare = Number(exchange.holdings.toWire(copy).hm_order_data.given_share_profit);
    // The leader gets 10% of the profit.
    expect(paidShare).toBeCloseTo(Math.max(0, earned + paidShare) / 10, 6);
    expect(shown(copy).profit).toBeCloseTo(earned, 6);
    // The difference is the closing fee.
    expect(Math.abs(running - earned - paidShare)).toBeLessThan(4);
  },
);

test('a smart trade shows its unrealized profit, and then the realized one', () => {
  const { create, step, balance, shown, exchange } = startExchange();
  const before = balance('USDT');
  // Without a price to buy at, the bot spends the amount immediately.
  const request = { base: 'BTC', quote: 'USDT', smart_type: 'smart_trade', buy: '0', amount: '1000' };
  const bot = create('smartTrade', { ...request, profit_stop: '90000' });
  // A function, so that each call reads the bot's state after the latest price step.
  const percent = () => shown(bot).trade?.profitPercent;
  step('BTC', 1.1);
  expect(percent()).toBeCloseTo(10, 0);
  // Far above the take-profit, which closes the bot.
  step('BTC', 1.5);
  expect(bot.status).toBe('closed');
  expect(exchange.ledger.coinsOf(bot.ledgerAccount)).toEqual([]);
  // 1,000 dollars were invested.
  expect(percent()).toBeCloseTo((balance('USDT') - before) / 10, 1);
});

test('the profit chart of a bot is in its quote coin, even if its coins were sold for dollars', () => {
  const { exchange, jump, create, shown } = startExchange();
  const range = {
    base: 'DOT',
    quote: 'BTC',
    top: '0.0002',
    bottom: '0.00005',
    row: 10,
    grid_type: 'geometric',
  };
  const bot = create('gridV4', { ...range, quote_total_investment: '0.1' });
  jump(day);
  // The payout is in USDT here, while the investment and the expected profit are in BTC.
  exchange.holdings.act('1', bot.id, 'cancel', { close_sell_model: 'TO_USDT' });
  expect(drawnProfit(exchange, bot)).toBeCloseTo(shown(bot).profit, 3);
});

test('a portfolio without rebalancing has no rebalancing profit, also after closing', () => {
  const { exchange, step, create, shown } = startExchange();
  const portfolio = ['BTC', 'ETH'].map((base) => ({ base, percent: '0.5' }));
  const bot = create('smart_rebalance', { quote: 'USDT', investment: '400', portfolio });
  step('BTC', 1.1);
  exchange.holdings.act('1', bot.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
  const { order, profit } = shown(bot);
  expect(order.exchangeSROrder?.profit).toBe(0);
  // Half of the 400 went into BTC, so its rise of 10% yields about 20 before fees.
  expect(profit).toBeGreaterThan(10);
});
