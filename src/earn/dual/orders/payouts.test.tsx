import { firstValueFrom, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import * as asking from '@/component/alert/showQuestion';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { filterProduct, getAnnualizedInfo } from '@/earn/dual/products/annualized';
import { product, start } from '@/earn/dual/products/productForTests';
import { day, hour } from '@/network/clock/spans';
import type { DualOrderRecord } from './orderTerms';
import { calculateDCFMReturn, calculateDCFMReturnForOrder, payoutOfOrder, profitOfOrder } from './payouts';
import { confirmChangedAnnualized } from './requote';

beforeEach(() => {
  vi.useFakeTimers({ now: start, toFake: ['Date'] });
});

/** Invests BTC, which are sold if the price reaches the strike price. `buying` invests USDT, which buy BTC below that price. */
const selling = { ...product, strike: '20000', base_profit: '0.01' };
const buying = { ...product, dual_type: 'DUAL_CURRENCY', strike: '50', base_profit: '0.02' } as const;

test.each([
  [1, selling, '1.01', '20200'],
  [100, buying, '2.04', '102'],
  // 102 USDT are converted at once. Converting 100 USDT and adding 2% would round to slightly less than 2.
  [100, { ...buying, strike: '51' }, '2', '102'],
])('%d invested in %o pays out base coins below the strike price, and the other coin above it', (...row) => {
  const [amount, terms, below, above] = row;
  expect(calculateDCFMReturn(amount, terms)).toEqual({
    below: { coin: 'BTC', amount: below },
    above: { coin: 'USDT', amount: above },
  });
});

const buyOrder: DualOrderRecord = {
  ...buying,
  client_dual_id: '7',
  create_time: start,
  base_settle_ratio: '0.02',
  currency_settle_ratio: '0.02',
  // Always in the base coin: 100 USDT at the strike price of 50.
  dual_filled: '2',
  base_filled: '0',
  currency_filled: '100',
  investment_state: 'FILLED',
  settlement_state: 'SETTLED',
  base_settlement: '0',
  currency_settlement: '0',
};
const sellOrder: DualOrderRecord = {
  ...buyOrder,
  ...selling,
  dual_filled: '1',
  base_filled: '1',
  currency_filled: '0',
};

test('possible payouts of an order equal those of its product', () => {
  expect(calculateDCFMReturnForOrder(buyOrder)).toEqual(calculateDCFMReturn(100, buying));
});

// The profit is in the invested coin, at the settlement price: 2.04 × 40 USDT − 100 USDT, or 20,200 USDT ÷ 20,000 − 1 BTC.
test.each([
  ['being settled', buyOrder, undefined, undefined],
  [
    'paid back with interest',
    { ...buyOrder, currency_settlement: '102', delivery_price: '60' },
    '102 USDT',
    '2',
  ],
  [
    'bought above the market price',
    { ...buyOrder, base_settlement: '2.04', delivery_price: '40' },
    '2.04 BTC',
    '-18.4',
  ],
  [
    'bought with a loss that has more decimals than its coin',
    { ...buyOrder, base_settlement: '2.04', delivery_price: '40.00001', currency_precision: 4 },
    '2.04 BTC',
    '-18.4',
  ],
  [
    'sold at the strike price',
    { ...sellOrder, currency_settlement: '20200', delivery_price: '20000' },
    '20200 USDT',
    '0.01',
  ],
  [
    'sold without a settlement price',
    { ...sellOrder, currency_settlement: '20200' },
    '20200 USDT',
    undefined,
  ],
  [
    'redeemed early',
    { ...buyOrder, redeem_state: 'REDEEMED', redeem_currency_amount: '99' },
    '99 USDT',
    '-1',
  ],
])('calculates payout and profit of an order that is %s', (_, order, received, profit) => {
  const outcome = payoutOfOrder(order);
  expect(outcome && `${outcome.amount} ${outcome.coin}`).toBe(received);
  expect(profitOfOrder(order)?.toFixed()).toBe(profit);
});

test('a worse price can have a higher yearly rate than before, as less time is left', async () => {
  const selectedProduct = filterProduct({ ...product, expire_time: start + day, base_profit: '0.001' });
  const rateAtStart = selectedProduct.annualizedValue;

  vi.setSystemTime(start + 3 * hour);
  // Rates use the new time from the next microtask on.
  await Promise.resolve();
  const rateNow = (base_profit: string) =>
    getAnnualizedInfo({ ...selectedProduct, base_profit }).annualizedValue;
  const oldPriceNow = rateNow('0.001');
  const newPriceNow = rateNow('0.0009');
  // The new price is worse, although its rate is higher than the one displayed three hours ago.
  expect(Number(newPriceNow)).toBeGreaterThan(Number(rateAtStart));
  expect(Number(newPriceNow)).toBeLessThan(Number(oldPriceNow));
});

test('resends a price that reads the same without asking, but only once', async () => {
  const selectedProduct = filterProduct({ ...product, expire_time: start + day, base_profit: '0.001' });
  const price = {
    product_id: selectedProduct.product_id,
    base_profit: '0.0010000001',
    profit_cos_ratio: '1',
  };
  const queryPrice = vi.spyOn(DCMV2, 'queryProductPrice').mockReturnValue(of([price]));
  const question = vi.spyOn(asking, 'showQuestion').mockReturnValue(of(false));
  const answerTo = confirmChangedAnnualized(selectedProduct);
  // The server's rejection of an outdated rate.
  const rateOutdated = { code: 40600200 };
  // With less time left, the same yield is a higher yearly rate.
  vi.setSystemTime(start + 3 * hour);
  expect(await firstValueFrom(answerTo(rateOutdated))).toEqual(price);
  // The server has rejected its own price: the error is passed on.
  await expect(firstValueFrom(answerTo(rateOutdated))).rejects.toEqual(rateOutdated);
  expect(question).not.toHaveBeenCalled();
  // This price changes the displayed rate, so the user is asked.
  queryPrice.mockReturnValue(of([{ ...price, base_profit: '0.0009' }]));
  await firstValueFrom(answerTo(rateOutdated));
  expect(question).toHaveBeenCalledOnce();
});
