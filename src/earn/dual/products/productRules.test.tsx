import { act, renderHook } from '@testing-library/react';
import { of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { requestOf } from '@/earn/dual/orders/investDual';
import { filterAnnualRates, selectTrikeAndDate } from '@/earn/spare/dual';
import { EmptyExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { SFIndexMgr } from '@/market/quotation/SFIndexMgr';
import { filterProduct } from './annualized';
import { selectDefaultProducts, selectDefaultTakeProfitProducts } from './chooseProduct';
import { useDualIndexPrice } from './indexPrices';
import { product, start } from './productForTests';
import { calcIndexPriceGapDecimal } from './productRules';

beforeEach(() => {
  vi.useFakeTimers({ now: start, toFake: ['Date'] });
});

test('a first investment sends the original profit ratio and the fields of its activity', () => {
  const extra = {
    activity_type: 'user_first',
    activity_id: '5',
    extra_profit_mul: '3',
    escape_history: true,
  };
  const choice = {
    // Multiplies `profit_cos_ratio` by the activity's factor of 3. The request needs the original.
    product: filterProduct({ ...product, extra }),
    investTag: 'dualCoin',
    amount: '0.5',
  } as const;
  const price = { product_id: '1', base_profit: '0.02', profit_cos_ratio: '1.1' };
  // Without `escape_history`, which is only sent for trial money.
  expect(requestOf(choice)).toEqual({
    base: 'BTC',
    product_id: '1',
    invest_tag: 'dualCoin',
    base_amount: '0.5',
    base_profit: '0.01',
    profit_cos_ratio: '1',
    activity_type: 'user_first',
    activity_id: '5',
    extra_profit_mul: '3',
    server_ver: '2022093000',
  });
  // The current price, if the server has rejected the displayed one as outdated.
  expect(requestOf(choice, price)).toMatchObject({ base_profit: '0.02', profit_cos_ratio: '1.1' });
});

test.each([
  [['90', '110'], 100, '90', '110'],
  [['90', '110'], '110', '110', '110'],
  // For selling at 100, a strike of 99 is never proposed, although it is nearer than 105: it is below the user's price.
  [['99', '105'], 100, '99', '105'],
  [['99'], 100, '99', undefined],
  [[], 100, undefined, undefined],
])('proposes one of the strikes %o for the price %s', (strikes, price, buying, selling) => {
  const products = strikes.map((strike) => ({ product_id: strike, strike }));
  expect(selectDefaultProducts(products, price)).toBe(buying);
  expect(selectDefaultTakeProfitProducts(products, price)).toBe(selling);
});

test('of products with the same rate only one is kept', () => {
  // "d" has no rate, so it is always kept.
  const products = ['a 1', 'b 1', 'c 2', 'd', 'e 1'].map((text) => {
    const [name, annualizedRate] = text.split(' ');
    return { name, annualizedRate };
  });
  const names = (isPreferred: boolean) =>
    // "isPreferred": whether a product replaces an earlier one with the same rate.
    filterAnnualRates(products, () => isPreferred).map(({ name }) => name);
  expect(names(true)).toEqual(['c', 'd', 'e']);
  expect(names(false)).toEqual(['a', 'c', 'd']);
  // Without products, all lists are empty.
  expect(selectTrikeAndDate()).toEqual({ strikes: [], days: [], riskProducts: [], otherProducts: [] });
});

test.each([
  ['110', '100', '10'],
  ['110', '0', undefined],
  ['110', undefined, undefined],
])('a strike of $0 is $2 percent above the price $1', (strike, latest, gap) => {
  expect(calcIndexPriceGapDecimal({ latest, product: { strike } })?.toFixed()).toBe(gap);
});

test('an index price is unknown until the decimals of its pair are loaded', () => {
  signInForTests('http://localhost', {});
  const price = { base: 'BTC', quote: 'USDT', index: 68383.3 };
  vi.spyOn(SFIndexMgr.instance, 'observerCoins').mockReturnValue(of([price]));
  const { result } = renderHook(() => useDualIndexPrice('BTC', 'USDT'));
  expect(result.current).toBeUndefined();
  const spotSymbolData = { ...EmptyExchangeSymbolData.spotSymbolData, isLoaded: true };
  const symbolMap = new Map([['BTC/USDT', pairForTests('BTC/USDT')]]);
  act(() => SymbolDataProvider.data$.next({ ...EmptyExchangeSymbolData, spotSymbolData, symbolMap }));
  expect(result.current?.index).toBe('68383.30');
});
