import { beforeEach, expect, test } from 'vitest';
import { cardOf, createBot, ended, figureValue } from '@/bot/card/botCardForTests';
import { presentationOf } from '@/bot/card/presentations';
import type { Data } from '@/network/answer/fields';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';

// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

test.each([
  // A price of 0 means a market order, whose amount is in the quote coin.
  ['the amount to spend', { buy: '0' }, '100 USDT'],
  ['no amount if the server omits the price', {}, '-- USDT'],
  ['the coins that it waits to buy', { buy: '90' }, '100 BTC'],
  ['the coins that it has bought', { buy: '0', buy_amount: '2', average_buy_price: '50' }, '2 BTC'],
  ['the coins that it sells', { buy: '0', smart_type: 'smart_trade_sell_only' }, '100 BTC'],
])('a smart trade shows %s', (_, data, amount) => {
  const trade = createBot('smartTrade', { smart_type: 'smart_trade', amount: '100', ...data });
  const received = presentationOf(trade)
    ?.figures(trade)
    .find(({ title }) => title === 'Amount');
  // Compares numbers, whatever their decimals. "--" stays a text.
  expect(`${Number(received?.value) || received?.value} ${received?.unit}`).toBe(amount);
});

/** Waits for a price of 67,000, and then buys 0.01 BTC. A stop-loss of 0 isn't set. */
const pendingPurchase = {
  smart_type: 'smart_trade',
  buy: '67000',
  amount: '0.01',
  profit_stop: '80000',
  loss_stop: '0',
};

test('a smart trade shows its purchase price and its stops while it waits', () => {
  const trade = createBot('smartTrade', pendingPurchase);
  expect(cardOf(trade, 70_000).tips).toEqual(['Waits for a price of 67,000']);
  expect(figureValue(trade, 'Buys at')).toBe('67,000');
  expect(figureValue(trade, 'Invested')).toBe('670.00');
  expect(figureValue(trade, 'Take-profit')).toBe('80,000');
  expect(figureValue(trade, 'Stop-loss')).toBeUndefined();
  expect(figureValue(trade, 'Sells after a fall of')).toBeUndefined();
});

test('a smart trade with a trailing take-profit shows the fall after which it sells', () => {
  const trade = createBot('smartTrade', { ...pendingPurchase, trailing_percentage: '0.01' });
  expect(figureValue(trade, 'Sells after a fall of')).toBe('1%');
});

test('a trailing purchase shows no price, as it waits until the price has risen again', () => {
  const trade = createBot('smartTrade', {
    smart_type: 'smart_trade_buy_only',
    buy: '67000',
    trigger: '67000',
    amount: '0.01',
    trailing_percentage: '0.02',
  });
  expect(cardOf(trade, 66_000).tips).toEqual([]);
  expect(figureValue(trade, 'Buys at')).toBeUndefined();
  expect(figureValue(trade, 'Trades after a turn of')).toBe('2%');
});

// Sales of 0.02 BTC that the user already had. Their purchase price is unknown, and so is the total profit.

/** The trigger price was reached, and the bot follows the price until it falls. */
const followsPrice = { status: 'state_stop_price_test' };
const sale = { trigger: '40000', amount: '0.02' };

test('a sale of existing coins has no total profit', () => {
  const trailingStop = createBot('trailingStop', { ...sale, ...followsPrice });
  expect(cardOf(trailingStop, 67_000).total).toBeUndefined();
  const endedSale = {
    ...sale,
    ...followsPrice,
    smart_type: 'smart_trade_sell_only',
    trailing_stop_profit: '500',
  };
  expect(cardOf(createBot('smartTrade', endedSale, ended), 67_000).total).toBeUndefined();
});

test.each<[string, Data, Data, string | undefined]>([
  ['waits for its trigger price', { status: 'running' }, {}, undefined],
  // 0.02 BTC at 1,000 above the trigger price.
  ['follows the price', followsPrice, {}, '+20.00'],
  ['has ended', { ...followsPrice, trailing_stop_profit: '12' }, ended, '+12.00'],
])('a trailing stop that %s shows what it gains above its trigger price', (_, data, record, gain) => {
  const trailingStop = createBot('trailingStop', { ...sale, ...data }, record);
  expect(figureValue(trailingStop, 'Above its trigger price', 41_000)).toBe(gain);
});
