import { renderHook } from '@testing-library/react';
import { beforeAll, expect, test } from 'vitest';
import { dispatch } from '@/base/store/store';
import type { PairOf } from '@/bot/create/BotKind';
import { EmptyExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { FBSelectedSymbol } from '@/market/selection/FBSelectedSymbol';
import { TYPE_TRADE_PAIR_CHANGED } from '@/market/selection/selectedSymbols';
import { findBotKind } from './botKinds';
import { usePairOfKind } from './usePairOfKind';

const limit = { amount: { min: '0.01' } };
const listedPairs = ['BTC/USDT', 'ETH/USDT', 'BTC.PERP/USDT', 'ETH.PERP/USDT'].map((key) =>
  pairForTests(key, { limit }),
);

beforeAll(() => {
  SymbolDataProvider.data$.next({
    ...EmptyExchangeSymbolData,
    allSymbols: listedPairs,
    symbolMap: new Map(listedPairs.map((pair) => [pair.symbol, pair])),
  });
  // The user has selected this pair on the trading page. This copy of it has no `limit`.
  dispatch(TYPE_TRADE_PAIR_CHANGED, pairForTests('ETH/USDT'));
});

/** Fixed pair of moon grids. */
const moon = { base: 'BTC.PERP', quote: 'USDT' };

// Each case has the market or fixed pair of the bot's kind, the requested pair, and the pair that the form opens with.
test.each<[string, PairOf, { base: string; quote: string } | undefined, string]>([
  ['keeps the pair of a bot that is created again', 'spot', { base: 'BTC', quote: 'USDT' }, 'BTC/USDT'],
  [
    'keeps the pair of a bot that is created again, even if its kind has a fixed one',
    moon,
    { base: 'ETH.PERP', quote: 'USDT' },
    'ETH.PERP/USDT',
  ],
  [
    'uses the default pair if the original one is delisted',
    moon,
    { base: 'GONE.PERP', quote: 'USDT' },
    'BTC.PERP/USDT',
  ],
  ['returns the selected pair with current limits', 'spot', undefined, 'ETH/USDT'],
])('%s', (_what, pair, requestedPair, key) => {
  const { result } = renderHook(() => usePairOfKind({ pair }, requestedPair));
  expect(result.current).toMatchObject({ symbol: key, limit });
});

test('only regular futures grids open with a coin-margined pair', () => {
  const coinMarginedPair = pairForTests('USDT.PERP/BTC', {
    options: { futuresMode: GridFuturesMode.coin_m },
  });
  // The pair that the user selected last for futures bots.
  FBSelectedSymbol.setGFSymbolInfo({ symbolInfo: coinMarginedPair, mode: GridFuturesMode.coin_m });
  const openedPairs = ['future_grid_v4', 'futures_martingale', 'FuturesMoonGrid', 'future_hedge_grid'].map(
    (key) => renderHook(() => usePairOfKind(findBotKind(key)!)).result.current?.symbol,
  );
  FBSelectedSymbol.clear();
  expect(openedPairs).toEqual(['USDT.PERP/BTC', 'BTC.PERP/USDT', 'BTC.PERP/USDT', 'BTC.PERP/USDT']);
});
