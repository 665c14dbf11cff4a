import { expect, test } from 'vitest';
import { stopEntry } from './stopEntry';

/** A neutral grid, which is traded at 1 ÷ the displayed price. */
const coinMarginedGrid = {
  base: 'USDT.PERP',
  quote: 'BTC',
  mode: 'coin_margin',
  trend: 'no_trend',
} as const;

test('sends a stop-loss as prices of the traded pair', () => {
  const displayed = {
    stop_type: 'price_limit',
    price: '25000',
    stopLossHigh: '50000',
    limitPrice: '20000',
  } as const;
  expect(stopEntry('stop-loss', displayed, coinMarginedGrid)).toEqual({
    type: 'stop-loss',
    stop_type: 'price_limit',
    value: '0.00004',
    stop_high_price: '0.00002',
    limit_price: '0.00005',
    // Removes the previous one.
    limit_high_price: null,
    stop_delay: 0,
  });
});

test('sends trade counts and profits unchanged', () => {
  // The take-profit of a neutral grid is a number of trades, despite its type.
  const tradeCount = { stop_type: 'price', price: '30' } as const;
  expect(stopEntry('stop-profit', tradeCount, coinMarginedGrid).value).toBe('30');
  const loss = { stop_type: 'profit_ratio', price: '-0.125' } as const;
  expect(stopEntry('stop-loss', loss, coinMarginedGrid).value).toBe('-0.125');
});

test('sends empty values to remove a stop, as an omitted one would stay', () =>
  expect(stopEntry('stop-loss', { stop_type: 'price', price: '' }, coinMarginedGrid)).toMatchObject({
    value: '',
    stop_high_price: '',
  }));
