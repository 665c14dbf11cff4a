import { expect, test } from 'vitest';
import { convertSmartRebalance, type SmartRebalanceOrder } from '@/bot/read/portfolioRecord';
import { firstHoldingsOf, holdingsOf } from './composition';

const basketOf = (coins: object[], fields: object = {}): SmartRebalanceOrder => {
  const empty = { initBaseAmount: 0, currentBaseAmount: 0, closeBaseAmount: 0, initPrice: 0, triggerTime: 0 };
  return {
    ...convertSmartRebalance({}),
    coins: coins.map((coin) => ({ ...empty, ...coin })) as SmartRebalanceOrder['coins'],
    ...fields,
  };
};
const rows = (holdings: ReturnType<typeof holdingsOf>) =>
  holdings.map(({ coin, value, share }) => [coin, value, share]);

test('the shares of all coins and the quote coin add up', () => {
  const a = { base: 'A', currentBaseAmount: 2, initBaseAmount: 1, initPrice: 8 };
  // Added later, so it isn't one of the first coins.
  const b = { base: 'B', currentBaseAmount: 1 };
  // Removed from the basket later, so it only counts as one of the first coins.
  const gone = { base: 'C', isDeleted: true, currentBaseAmount: 5, initBaseAmount: 2, initPrice: 10 };
  const order = basketOf([a, b, gone], {
    currentQuoteAmount: 50,
    initQuoteAmount: 4,
    // Before the trigger, the initial quote amount would be the current one.
    conditionTriggered: true,
  });
  const basket = { order, quote: 'USDT', isRunning: true };
  const prices: Record<string, number> = { A: 10, B: 30 };
  expect(rows(holdingsOf(basket, (coin) => prices[coin]))).toEqual([
    ['A', '20', '0.2'],
    ['B', '30', '0.3'],
    ['USDT', '50', '0.5'],
  ]);
  // Without the price of one coin, no share can be calculated.
  expect(rows(holdingsOf(basket, (coin) => (coin === 'A' ? 10 : undefined)))).toEqual([
    ['A', '20', undefined],
    ['B', undefined, undefined],
    ['USDT', '50', undefined],
  ]);
  expect(rows(firstHoldingsOf(basket))).toEqual([
    ['A', '8', '0.25'],
    ['C', '20', '0.625'],
    ['USDT', '4', '0.125'],
  ]);
});

test('shows the quote coin in one row, even if it is part of the portfolio', () => {
  const order = basketOf([{ base: 'USDT', currentBaseAmount: 30 }], { currentQuoteAmount: 20 });
  expect(rows(holdingsOf({ order, quote: 'USDT', isRunning: true }, () => undefined))).toEqual([
    ['USDT', '50', '1'],
  ]);
});
