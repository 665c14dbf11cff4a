import { expect, test } from 'vitest';
import { formatValue } from '@/base/currency/shownValue';
import { rateOf } from '@/wallet/worth/accountCurrency';
import { sharesOf } from '@/wallet/worth/coinShares';
import { dailyProfitOf } from '@/wallet/worth/dailyProfit';

test.each([
  ['euros', '1234.567', 'EUR', 0.5, '€617.28'],
  ['a currency without cents', '10.019', 'JPY', 100, '¥1,001'],
  ['a loss', '-3', 'USD', 1, '-$3.00'],
  ['less than a cent', '0.004', 'USD', 1, '<$0.01'],
  ['a loss of less than a cent', '-0.004', 'USD', 1, '-$0.01'],
  ['nothing', '0', 'USD', 1, '$0.00'],
  ['bitcoins', '50', 'BTC', '0.00002', '0.00100000 BTC'],
  ['an unknown value', undefined, 'USD', 1, '--'],
  ['a currency without a rate', '5', 'EUR', undefined, '--'],
])('formats a value: %s', (_, usd, currency, exchangeRate, text) => {
  expect(formatValue(usd, { currency, exchangeRate }, 'en')).toBe(text);
});

test.each([
  [12.349, '+$12.34'],
  // Rounded as on the page of a bot or position.
  [-12.341, '-$12.35'],
  // 8.299999999999999 as a floating-point number.
  [8.6 - 0.3, '+$8.30'],
])('rounds a profit of %d down, and a loss up', (usd, text) => {
  const currency = { currency: 'USD', exchangeRate: 1 };
  expect(formatValue(usd, currency, 'en', { sign: 'always' })).toBe(text);
});

test.each([
  ['de', '-1.234,50\u00A0€'],
  ['ja', '-€1,234.50'],
  ['ar', '\u2066-€1,234.50\u2069'],
])('in %s, places the currency sign correctly', (locale, text) => {
  expect(formatValue('-1234.5', { currency: 'EUR', exchangeRate: 1 }, locale)).toBe(text);
});

test('returns the rate of known currencies, and that of bitcoin from the balances', () => {
  const rates = { USD: 1, EUR: 0.9 };
  const known = ['USDT', 'EUR', 'GBP', 'BTC'].map((currency) => rateOf(currency, rates)?.toString());
  expect(known).toEqual(['1', '0.9', undefined, undefined]);
  expect(rateOf('BTC', rates, { BTC: { price_in_usd: '50000' } })?.toString()).toBe('0.00002');
});

test('excludes deposits and withdrawals from the profit of the day', () => {
  // At the start of the day, 400 were outside of the spot account ("finance"). Since then, the user has moved 300 more out of it.
  const day = (startValue: string, deposit_in_usd: string, withdraw_in_usd: string, moved = '300') => ({
    today_init_balances: { total_in_usd: startValue, finance_total_in_usd: '400' },
    today_deposit_withdraw: { deposit_in_usd, withdraw_in_usd, finance_deposit_in_usd: moved },
  });
  const now = { total: '1310', spot: '603' };
  // Profit: 1310 now - 1000 at the start - 500 deposited + 200 withdrawn = 10.
  // Outside of the spot account: (1310 - 603) now - 400 at the start - 300 moved there = 7. The other 3 are from the spot account.
  expect(dailyProfitOf(now, day('1000', '500', '200'))).toEqual({
    profit: '10',
    parts: { spot: '3', elsewhere: '7' },
    ratio: '0.01',
  });
  expect(dailyProfitOf(now, day('0', '0', '0', 'NaN'))).toEqual({ profit: '1310' });
  expect(dailyProfitOf(now, day('NaN', '0', '0'))).toBeUndefined();
  expect(dailyProfitOf(now, day('5', 'NaN', '0'))).toBeUndefined();
});

test('combines the smallest shares from the seventh coin on, and adds up to 100%', () => {
  // Here, `price_in_usd` is the value of the whole balance, not the price of one coin.
  const coins = (count: number) =>
    Array.from({ length: count }, (_, i) => ({ coin: `C${i}`, price_in_usd: 10 }));
  expect(sharesOf(coins(6), 60).every(({ coin }) => coin)).toBe(true);
  const seven = sharesOf(coins(7), 70);
  // Percentages. The last share has no `coin`, as it can combine several, and is the remainder to 100.
  expect(seven.map(({ value }) => value)).toEqual([14.29, 14.29, 14.29, 14.29, 14.29, 14.29, 14.26]);
  expect(seven.at(-1)).toEqual({ value: 14.26, price_in_usd: '10' });
  expect(sharesOf(coins(2), 0)).toEqual([]);
  // A debt of 5 reduces the total, but not the shares of the coins.
  expect(sharesOf([...coins(2), { coin: 'OWED', price_in_usd: -5 }], 15)).toEqual(sharesOf(coins(2), 20));
  // Coins without a price are left out.
  expect(sharesOf([{ coin: 'NEW' }, ...coins(1)], 10)).toEqual(sharesOf(coins(1), 10));
});
