/*
 * Exercises selecting, storing and restoring of spot and futures pairs against a small catalogue
 * built with the real formatters. A selection is checked in two places: `selected` reads the
 * slices in memory, `stored` the text kept for the next start. The two can differ, as storage
 * keeps the key that was requested. Emptying and refilling the catalogue simulates the time before
 * markets are loaded, and calling `start` again simulates a restart. Slices and storage outlive a
 * test, so `beforeEach` brings both back to the defaults.
 */
import { beforeEach, expect, test } from 'vitest';
import { LocalStorage } from '@/base/store/LocalStorage';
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

/**
 * Splits a key into its coins: "SOL.PERP/USDT" gives base "SOL.PERP" and quote "USDT". The empty
 * defaults only satisfy the type checker.
 */
const record = (symbol: string): MarketRecord => {
  const [base = '', quote = ''] = symbol.split('/');
  return { symbol, base, quote, price_precision: 2, amount_precision: 4, cost_precision: 2 };
};
const part = (symbols: ExchangeSymbol[]) => ({
  symbols,
  map: new Map(symbols.map((symbol) => [symbol.symbol, symbol])),
  quotes: [],
  isLoaded: true,
});
const spot = part(spotSymbolFormatter.format(['BTC/USDT', 'ETH/USDT', 'SOL/USDT'].map((key) => record(key))));
/**
 * Covers the kinds of margin: two pairs with USDT, ether with bitcoin, and bitcoin with bitcoin.
 */
const futures = part(
  futureSymbolFormatter.format(
    ['BTC.PERP/USDT', 'SOL.PERP/USDT', 'ETH.PERP/BTC', 'USDT.PERP/BTC'].map((key) => record(key)),
  ),
);
/**
 * Emits the same pair objects on each call, so tests can compare them by identity. Spot and
 * futures keys can share one map, as ".PERP" keeps them apart.
 */
const loadCatalogue = () =>
  SymbolDataProvider.data$.next({
    ...EmptyExchangeSymbolData,
    spotSymbolData: { ...spot, symbolType: 'spot' },
    futurePSymbolData: { ...futures, symbolType: 'future_perpetual' },
    symbolMap: new Map([...spot.map, ...futures.map]),
  });
/**
 * With empty lists, `whenMarketLoaded` doesn't emit, so restores that start now wait for
 * `loadCatalogue`.
 */
const clearCatalogue = () => SymbolDataProvider.data$.next(EmptyExchangeSymbolData);

/** Where the last pairs are stored. Forms for futures bots have a tab for coins as margin, and one for USDT. */
const storedKeys = {
  spot: 'KEY_EXCHANGE_PAIR',
  futures: 'KEY_FUTURE_EXCHANGE_PAIR',
  coinTab: 'KEY_SELECTED_FUTURE_COIN_SYMBOL',
  usdtTab: 'KEY_SELECTED_FUTURE_USDT_SYMBOL',
};
/**
 * Relies on storage emitting during `subscribe`: a later value would be missed, and the result
 * would be undefined.
 */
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
/**
 * Calls the four restores directly, as `initSelectedPairs` would add another subscription to user
 * changes on each call.
 */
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

// The order matters: with the keys removed and the catalogue loaded, `start` selects the defaults
// at once. Slices ignore actions without a pair, so they can only be reset by selecting another
// one.
beforeEach(() => {
  for (const key of Object.values(storedKeys)) LocalStorage.removeItem(key);
  loadCatalogue();
  start();
});

test('uses the default pairs if none is stored or the stored one no longer exists', () => {
  expect(selected()).toEqual(defaults);
  // Moves the spot pair away from the default. Otherwise, the last check would pass for it even if
  // `start` did nothing.
  changeExchangeSymbolInfo({ base: 'SOL', quote: 'USDT' });
  // Written directly to storage, so the slices don't change until `start` reads it.
  LocalStorage.setExchangePair({ base: 'GONE', quote: 'USDT' });
  LocalStorage.set(storedKeys.futures, 'GONE.PERP/USDT');
  start();
  expect(selected()).toEqual(defaults);
});

test('restores the last pairs when the catalogue is loaded', () => {
  LocalStorage.setExchangePair({ base: 'ETH', quote: 'USDT' });
  // Bitcoin has two perpetuals. "_CM" selects the one with a margin in bitcoin: "USDT.PERP/BTC".
  LocalStorage.set(storedKeys.futures, 'BTC.PERP/USDT_CM');
  LocalStorage.set(storedKeys.coinTab, 'ETH.PERP/BTC');
  LocalStorage.set(storedKeys.usdtTab, 'SOL.PERP/USDT');
  clearCatalogue();
  start();
  // A stored pair selects nothing before the catalogue is loaded, so these are still the defaults
  // from `beforeEach`.
  expect(selected()).toEqual(defaults);

  // A selection made before the catalogue is loaded replaces the stored pair.
  changeExchangeSymbolInfo({ base: 'SOL', quote: 'USDT' });
  // The waiting restores now read their keys again, so the spot pair is SOL and not the ETH that
  // was stored at the start.
  loadCatalogue();
  expect(selected()).toEqual({
    spot: 'SOL/USDT',
    futures: 'USDT.PERP/BTC',
    coinTab: 'ETH.PERP/BTC',
    usdtTab: 'SOL.PERP/USDT',
  });
});

test('the last selection counts, and an unknown pair selects the default one', () => {
  clearCatalogue();
  changeExchangeSymbolInfo({ base: 'SOL', quote: 'USDT' });
  changeExchangeSymbolInfo({ base: 'ETH', quote: 'USDT' });
  loadCatalogue();
  // Both selections were made while the catalogue was empty. The earlier one must not replace the
  // later one once it is loaded.
  expect(selected().spot).toBe('ETH/USDT');
  changeExchangeSymbolInfo({ base: 'GONE', quote: 'USDT' });
  expect(selected().spot).toBe('BTC/USDT');
  // Storage keeps the requested pair, although the default is selected in its place.
  expect(stored('spot')).toBe('{"base":"GONE","quote":"USDT"}');
});

test('selecting a perpetual changes the pair of the futures pages', () => {
  changeExchangeSymbolInfo({ base: 'SOL.PERP', quote: 'USDT' });
  expect(selected()).toMatchObject({ spot: 'BTC/USDT', futures: 'SOL.PERP/USDT' });
  // The spot key was removed in `beforeEach`, so a perpetual must not be stored as the spot pair.
  expect(stored('spot')).toBeUndefined();
});

const { normal, coin_m } = GridFuturesMode;
// Each row contains the key passed in, the pair it must find, the tab that remembers it, and the
// mode for grid bots.
test.each([
  // Margin in USDT.
  ['SOL.PERP/USDT', 'SOL.PERP/USDT', 'usdtTab', normal],
  // Trades bitcoin with a margin in bitcoin. Its key can also be that of the USDT-margined pair with the suffix "_CM".
  ['USDT.PERP/BTC', 'USDT.PERP/BTC', 'coinTab', coin_m],
  ['BTC.PERP/USDT_CM', 'USDT.PERP/BTC', 'coinTab', coin_m],
  // Trades ether with a margin in bitcoin. `coin_m` requires that both are the same coin.
  ['ETH.PERP/BTC', 'ETH.PERP/BTC', 'coinTab', normal],
  ['ETH.PERP/BTC_CM', 'ETH.PERP/BTC', 'coinTab', normal],
] as const)('%s selects %s, and updates the last pair of the %s', (text, symbol, tab, mode) => {
  const events: unknown[] = [];
  const subscription = DataSubject.shared.subscribe((event) => events.push(event));
  changeFutureSymbolInfo(text);
  subscription.unsubscribe();
  // Only the futures pair and one tab may change. For "ETH.PERP/BTC_CM", both become
  // "ETH.PERP/BTC", while the spot pair and the USDT tab keep their defaults.
  expect(selected()).toEqual({ ...defaults, futures: symbol, [tab]: symbol });
  // The key is stored as passed in: "BTC.PERP/USDT_CM" keeps its suffix, although the selected
  // pair is "USDT.PERP/BTC".
  expect([stored('futures'), stored(tab)]).toEqual([text, text]);
  const pairForGridBots = FBSelectedSymbol.getGFSymbolInfo();
  expect(pairForGridBots).toMatchObject({ symbolInfo: { symbol }, mode });
  // The array must also match in length, so one selection sends exactly one event.
  expect(events).toMatchObject([{ type: 'type_future_pair_changed', data: { symbol } }]);
});

test.each(futures.symbols)('finds $symbol by its key', (pair) => {
  const key = symbolInfoTransToCMSymbolString(pair);
  // Creating a key and looking it up are inverse steps, and must return the very object of the
  // catalogue.
  expect(symbolTransToCMSymbolInfo(key)).toBe(pair);
});

test('an unknown futures pair selects the default one, and does not change the tabs', () => {
  changeFutureSymbolInfo('SOL.PERP/USDT');
  changeFutureSymbolInfo('GONE.PERP/USDT');
  // The action for the tab carries `undefined` here, which the slice ignores, so SOL remains.
  expect(selected()).toMatchObject({ futures: 'BTC.PERP/USDT', usdtTab: 'SOL.PERP/USDT' });
});

test('the selected futures pair can be taken from a tab, and is restored after a restart', () => {
  const selectPairOf = (tab: 'coinTab' | 'usdtTab') =>
    syncFutureTabSymbolInfoToBotFutureSymbolInfo(tab === 'coinTab');
  changeFutureSymbolInfo('SOL.PERP/USDT');
  // No coin-margined pair has been selected in this test, so the tab still has its default,
  // "USDT.PERP/BTC".
  selectPairOf('coinTab');
  expect(selected().futures).toBe('USDT.PERP/BTC');
  expect(stored('futures')).toBe('USDT.PERP/BTC_CM');
  start();
  expect(selected().futures).toBe('USDT.PERP/BTC');
  // The first selection also stored SOL for this tab, so the restart has restored it.
  selectPairOf('usdtTab');
  expect([selected().futures, stored('futures')]).toEqual(['SOL.PERP/USDT', 'SOL.PERP/USDT']);
});

test('returns a pair for the next form only once', () => {
  const [symbolInfo] = futures.symbols;
  if (!symbolInfo) throw new Error('no pair');
  const special = { symbolInfo, mode: GridFuturesMode.normal, symbolBotType: SymbolBotType.GF };
  FBSelectedSymbol.setCurrentSpecialSymbol(special);
  expect(FBSelectedSymbol.takeCurrentSpecialSymbol()).toBe(special);
  // Taking the pair also clears it, so a form that opens later doesn't get it again.
  expect(FBSelectedSymbol.takeCurrentSpecialSymbol()).toBeUndefined();
});

test('returns the context that the market pages have set', () => {
  // Requires that nothing has set a context before, as the holder keeps it across tests.
  expect(getMarketContext()).toBeUndefined();
  const context = { page: 'market' };
  MarketContextHolder.initContext(context);
  expect([getMarketContext(), MarketContextHolder.context]).toEqual([context, context]);
});
