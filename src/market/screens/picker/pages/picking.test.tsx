import { beforeEach, expect, test, vi } from 'vitest';
import * as navigation from '@/base/route/navigation';
import { getSymbolMode } from '@/futures/account/symbolModes';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { futureSymbolInfo } from '@/market/selection/selectedSymbols';
import { initialPickerTab } from './initialPickerTab';
import { createPick } from './pickSymbol';
import { stockEntryOf } from './stockEntry';

vi.mock('@/base/route/navigation', () => ({ goBack: vi.fn(), navigate: vi.fn(), navigateTo: vi.fn() }));
beforeEach(() => vi.clearAllMocks());

const pair: ExchangeSymbol = {
  symbol: 'BTC.PERP/USDT',
  base: 'BTC.PERP',
  quote: 'USDT',
  baseDisplay: 'BTC',
  quoteDisplay: 'USDT',
  precision: 2,
  amount: 2,
  symbolType: 'future_perpetual',
  options: { futuresMode: GridFuturesMode.normal },
  originData: {},
};

test('passes only the first tapped pair to the callback, and closes the picker', () => {
  const onSymbolPickResult = vi.fn();
  const pick = createPick();
  pick(pair, 'FUTURE_PERPETUAL_USDT', { onSymbolPickResult });
  pick({ ...pair, symbol: 'ETH.PERP/USDT' }, 'FUTURE_PERPETUAL_USDT', { onSymbolPickResult });
  expect(onSymbolPickResult.mock.calls).toEqual([[pair]]);
  expect(navigation.goBack).toHaveBeenCalledOnce();

  // Pairs of the coin-margined tab are always traded in that mode.
  createPick()(pair, 'FUTURE_COIN_STANDARD', { onSymbolPickResult });
  expect(onSymbolPickResult).toHaveBeenLastCalledWith({ ...pair, options: { futuresMode: 'coin_margin' } });
});

test('without a callback, selects the pair and opens the page for trading futures', () => {
  createPick()(pair, 'FUTURE_PERPETUAL_USDT', { pickFutures: true, from: 'TRADE_MANUAL' });
  expect(futureSymbolInfo.read()?.symbol).toBe('BTC.PERP/USDT');
  expect(navigation.navigateTo).toHaveBeenCalledWith(
    'main',
    expect.objectContaining({ screen: 'TRADE_MANUAL' }),
  );
  expect(navigation.goBack).not.toHaveBeenCalled();
});

test("a pair of the prop trading tab is traded with the exchange's money", async () => {
  // `type` is set for users who can trade with the exchange's money.
  createPick()(pair, 'FUTURE_PROP_TRADING', { pickFutures: true, type: 'multi_rich_real' });
  await vi.waitFor(() =>
    expect(navigation.navigate).toHaveBeenCalledWith(
      'main',
      expect.objectContaining({ screen: 'TRADE_MANUAL' }),
    ),
  );
  // The page for trading futures shows its one-click form in this mode. Its manual form doesn't support the exchange's money.
  expect(getSymbolMode('BTC.PERP/USDT')).toBe('COMPLETELY_ISOLATED');
});

// "PICKS" is the tab of the favourites.
const tabs = ['PICKS', 'BTC', 'USDT'];
const defaults = { tabs, hasFavourites: false };
test.each([
  ['the USDT pairs', defaults, 2],
  ['the favourites, if there are any', { ...defaults, hasFavourites: true }, 0],
  ['the requested tab', { ...defaults, hasFavourites: true, tab: 'BTC' }, 1],
  ['the first tab instead of an unknown one', { ...defaults, tab: 'GONE' }, 0],
  ['the tab that was open last, if it is stored', { ...defaults, stored: '1' }, 1],
  ['the first tab instead of a missing one', { ...defaults, stored: '3' }, 0],
  ['the first tab instead of an invalid one', { ...defaults, stored: 'x' }, 0],
  ['the USDT futures', { ...defaults, tabs: ['PICKS', 'X', 'FUTURE_PERPETUAL_USDT'], pickFutures: true }, 2],
])('opens %s first', (_name, request, index) => {
  expect(initialPickerTab(request)).toBe(index);
});

test.each([
  // Whether stocks are shown, and the position for analytics. "PREP" is the page for trading futures, "TRADE_MANUAL" the tab with
  // this page and the spot page.
  [{ from: 'PREP' }, true, 'app_trade_future_tab'],
  [{ from: 'PREP', tab: 'FUTURE_COIN_STANDARD' }, false, 'app_trade_future_tab'],
  [{ from: 'BOT_MARTINGALE' }, true, 'app_coin_select'],
  [{ from: 'BOT_BONUS_AI_SELECTOR' }, true, undefined],
  [{ from: 'TRADE_MANUAL' }, false, undefined],
] as const)('%o: stocks shown %s', (params, hasStocks, position) => {
  expect(stockEntryOf(params)).toEqual({ hasStocks, position });
});
