import { beforeEach, expect, test } from 'vitest';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { EmptyExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import type { MarketRecord } from '@/market/catalogue/MarketRecord';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { futureSymbolFormatter, spotSymbolFormatter } from '@/market/catalogue/SymbolFormatter';
import { symbolTransToCMSymbolInfo } from '@/market/coinMargined/coinMarginedSymbols';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import {
  syncFutureTabSymbolInfoToBotFutureSymbolInfo,
  symbolInfoTransToCMSymbolString,
  getMarketContext,
} from '@/market/spare/symbols';
import { LocalStorage } from '@/network/store/LocalStorage';
import { changeExchangeSymbolInfo } from './changeExchangeSymbolInfo';
import { changeFutureSymbolInfo } from './changeFutureSymbolInfo';
import { DataSubject } from './DataSubject';
import { FBSelectedSymbol, SymbolBotType } from './FBSelectedSymbol';
import { MarketContextHolder } from './MarketContextHolder';
import {
  initExchangeSymbolInfo,
  initFutureCoinSymbolInfo,
  initFutureSymbolInfo,
  initFutureUsdtSymbolInfo,
} from './restoreSelectedSymbols';
import {
  exchangeSymbolInfo,
  futureCoinSymbolInfo,
  futureSymbolInfo,
  futureUsdtSymbolInfo,
} from './selectedSymbols';

const record = (symbol: string): MarketRecord => {
  const [base = '', quote = ''] = symbol.split('/');
  return { symbol, base, quote, price_precision: 2, amount_precision: 4, cost_precision: 2 };
};
const part = (symbols: ExchangeSymbol[]) => ({
  symbols,
  map: new Map(symbols.map((symbol) => [symbol.symbol, symbol])),
  quotes: [],
});
const spot = part(spotSymbolFormatter.format(['BTC/USDT', 'ETH/USDT', 'SOL/USDT'].map((key) => record(key))));
const futures = part(
  futureSymbolFormatter.format(
    ['BTC.PERP/USDT', 'SOL.PERP/USDT', 'ETH.PERP/BTC', 'USDT.PERP/BTC'].map((key) => record(key)),
  ),
);
const listPairs = () =>
  SymbolDataProvider.data$.next({
    ...EmptyExchangeSymbolData,
    spotSymbolData: { ...spot, symbolType: 'spot' },
    futurePSymbolData: { ...futures, symbolType: 'future_perpetual' },
    symbolMap: new Map([...spot.map, ...futures.map]),
  });
const listNothing = () => SymbolDataProvider.data$.next(EmptyExchangeSymbolData);

const storedKeys = {
  spot: 'KEY_EXCHANGE_PAIR',
  futures: 'KEY_FUTURE_EXCHANGE_PAIR',
  coinTab: 'KEY_SELECTED_FUTURE_COIN_SYMBOL',
  usdtTab: 'KEY_SELECTED_FUTURE_USDT_SYMBOL',
};
const stored = (key: keyof typeof storedKeys) => {
  let text: string | undefined;
  LocalStorage.get(storedKeys[key]).subscribe((found) => (text = found));
  return text;
};
const selected = () => ({
  spot: exchangeSymbolInfo.read()?.symbol,
  futures: futureSymbolInfo.read()?.symbol,
  coinTab: futureCoinSymbolInfo.read()?.symbol,
  usdtTab: futureUsdtSymbolInfo.read()?.symbol,
});
const start = () => {
  initExchangeSymbolInfo();
  initFutureSymbolInfo();
  initFutureCoinSymbolInfo();
  initFutureUsdtSymbolInfo();
};
const defaults = {
  spot: 'BTC/USDT',
  futures: 'BTC.PERP/USDT',
  coinTab: 'USDT.PERP/BTC',
  usdtTab: 'BTC.PERP/USDT',
};

beforeEach(() => {
  for (const key of Object.values(storedKeys)) LocalStorage.removeItem(key);
  listPairs();
  start();
});

test('whoever has chosen nothing, or a pair that is gone, starts with the default pairs', () => {
  expect(selected()).toEqual(defaults);
  changeExchangeSymbolInfo({ base: 'SOL', quote: 'USDT' });
  LocalStorage.setExchangePair({ base: 'GONE', quote: 'USDT' });
  LocalStorage.set(storedKeys.futures, 'GONE.PERP/USDT');
  start();
  expect(selected()).toEqual(defaults);
});

test('the next run begins with the last pairs, as soon as the pairs are known', () => {
  LocalStorage.setExchangePair({ base: 'ETH', quote: 'USDT' });
  LocalStorage.set(storedKeys.futures, 'BTC.PERP/USDT_CM');
  LocalStorage.set(storedKeys.coinTab, 'ETH.PERP/BTC');
  LocalStorage.set(storedKeys.usdtTab, 'SOL.PERP/USDT');
  listNothing();
  start();
  expect(selected()).toEqual(defaults);

  changeExchangeSymbolInfo({ base: 'SOL', quote: 'USDT' });
  listPairs();
  expect(selected()).toEqual({
    spot: 'SOL/USDT',
    futures: 'USDT.PERP/BTC',
    coinTab: 'ETH.PERP/BTC',
    usdtTab: 'SOL.PERP/USDT',
  });
});

test('of two spot pairs the later choice counts, and an unknown one gives the default pair', () => {
  listNothing();
  changeExchangeSymbolInfo({ base: 'SOL', quote: 'USDT' });
  changeExchangeSymbolInfo({ base: 'ETH', quote: 'USDT' });
  listPairs();
  expect(selected().spot).toBe('ETH/USDT');
  changeExchangeSymbolInfo({ base: 'GONE', quote: 'USDT' });
  expect(selected().spot).toBe('BTC/USDT');
  expect(stored('spot')).toBe('{"base":"GONE","quote":"USDT"}');
});

test('a perpetual is a choice of the futures pages', () => {
  changeExchangeSymbolInfo({ base: 'SOL.PERP', quote: 'USDT' });
  expect(selected()).toMatchObject({ spot: 'BTC/USDT', futures: 'SOL.PERP/USDT' });
  expect(stored('spot')).toBeUndefined();
});

test.each([
  ['SOL.PERP/USDT', 'SOL.PERP/USDT', 'usdtTab', GridFuturesMode.normal],
  ['USDT.PERP/BTC', 'USDT.PERP/BTC', 'coinTab', GridFuturesMode.coin_m],
  ['BTC.PERP/USDT_CM', 'USDT.PERP/BTC', 'coinTab', GridFuturesMode.coin_m],
  ['ETH.PERP/BTC', 'ETH.PERP/BTC', 'coinTab', GridFuturesMode.normal],
  ['ETH.PERP/BTC_CM', 'ETH.PERP/BTC', 'coinTab', GridFuturesMode.normal],
] as const)('%s selects %s, and is the last pair of its tab', (text, symbol, tab, mode) => {
  const heard: unknown[] = [];
  const listening = DataSubject.shared.subscribe((event) => heard.push(event));
  changeFutureSymbolInfo(text);
  listening.unsubscribe();
  expect(selected()).toEqual({ ...defaults, futures: symbol, [tab]: symbol });
  expect([stored('futures'), stored(tab)]).toEqual([text, text]);
  const selection = FBSelectedSymbol.getGFSymbolInfo();
  expect(selection).toMatchObject({ symbolInfo: { symbol }, mode });
  const ownText = selection && symbolInfoTransToCMSymbolString(selection.symbolInfo);
  expect(symbolTransToCMSymbolInfo(ownText ?? '')).toBe(selection?.symbolInfo);
  expect(heard).toMatchObject([{ type: 'type_future_pair_changed', data: { symbol } }]);
});

test('an unknown futures pair selects the default one, and leaves the tabs alone', () => {
  changeFutureSymbolInfo('SOL.PERP/USDT');
  changeFutureSymbolInfo('GONE.PERP/USDT');
  expect(selected()).toMatchObject({ futures: 'BTC.PERP/USDT', usdtTab: 'SOL.PERP/USDT' });
});

test('the futures pair follows a tab, and is found again in the next run', () => {
  changeFutureSymbolInfo('SOL.PERP/USDT');
  syncFutureTabSymbolInfoToBotFutureSymbolInfo(true);
  expect(selected().futures).toBe('USDT.PERP/BTC');
  expect(stored('futures')).toBe('USDT.PERP/BTC_CM');
  start();
  expect(selected().futures).toBe('USDT.PERP/BTC');
  syncFutureTabSymbolInfoToBotFutureSymbolInfo(false);
  expect([selected().futures, stored('futures')]).toEqual(['SOL.PERP/USDT', 'SOL.PERP/USDT']);
});

test('a pair that was set for the next creation page is given to one page', () => {
  const [symbolInfo] = futures.symbols;
  if (!symbolInfo) throw new Error('no pair');
  const special = { symbolInfo, mode: GridFuturesMode.normal, symbolBotType: SymbolBotType.GF };
  FBSelectedSymbol.setCurrentSpecialSymbol(special);
  expect(FBSelectedSymbol.takeCurrentSpecialSymbol()).toBe(special);
  expect(FBSelectedSymbol.takeCurrentSpecialSymbol()).toBeUndefined();
});

test('the market pages find the context that they have set', () => {
  expect(getMarketContext()).toBeUndefined();
  const context = { page: 'market' };
  MarketContextHolder.initContext(context);
  expect([getMarketContext(), MarketContextHolder.context]).toEqual([context, context]);
});
