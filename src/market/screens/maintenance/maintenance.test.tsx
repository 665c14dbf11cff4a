/*
 * Checks how the stopped state of a pair reaches notices, cards, sheets and hooks. Each test feeds
 * statuses through `respondWith`, which replaces the network's answer and makes
 * `SymbolMaintainUtils` fetch again, so real parsing and shared state are exercised instead of
 * being mocked. That state outlives a single test, which is why an empty answer is loaded before
 * each one. Expected texts mostly come from `$st`, so they follow the translations.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Text } from 'react-native';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { $st } from '@/base/texts/translate';
import { appSheet } from '@/component/sheet/appSheet';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { useCloseMarketList, useMaintainSymbolList } from '@/market/catalogue/maintenance/useMaintenance';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { MarketHoursNotice } from '@/market/screens/coin/tradeTime/MarketHoursNotice';
import { useTradeTimeRule } from '@/market/screens/coin/tradeTime/useTradeTimeRule';
import { SymbolMaintainCardTipsWrapper } from '@/market/screens/spare/SymbolMaintainCardTipsWrapper';
import { useTradeTimeInfo, useTradeTimeInfoNew } from '@/market/spare/tradeTime';
import { useTagRules } from '@/market/tags/useTagRules';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { SymbolMaintainTips } from './SymbolMaintainTips';

// With `spy: true` the modules keep their real behaviour until a test overrides a return value, so
// tests that don't touch these hooks run the actual code.
vi.mock('@/market/screens/coin/tradeTime/useTradeTimeRule', { spy: true });
vi.mock('@/market/tags/useTagRules', { spy: true });

const pair = pairForTests('DOT/BTC');
/**
 * `of` emits synchronously, so the new statuses are in place when this returns, and `act` flushes
 * the renders they cause. Callers can therefore assert on the next line without waiting.
 */
const respondWith = (statuses: unknown[]) =>
  act(() => {
    vi.spyOn(Network, 'get').mockReturnValue(of(statuses));
    SymbolMaintainUtils.fetchMaintainSymbol();
  });
/** Under maintenance (`state`), and with a closed underlying market (`stock_state`). */
const stopped = [{ symbol: 'DOT/BTC', state: 2, stock_state: 2 }];

// Clears the stopped pairs that an earlier test has left in the shared state; otherwise the first
// assertions on a tradable pair would depend on the order of the tests.
beforeEach(() => {
  setDependenciesForTests('http://127.0.0.1');
  respondWith([]);
});

test('forms and cards show a notice while their pair is stopped', () => {
  render(
    <>
      <SymbolMaintainTips symbolInfo={pair} botType="future_grid_v4" />
      <SymbolMaintainCardTipsWrapper symbolInfo={pair}>
        <Text>card</Text>
      </SymbolMaintainCardTipsWrapper>
    </>,
  );
  // Only the card's child is left in the document, which proves that the form's notice renders
  // nothing and that the card wrapper adds no text of its own.
  expect(document.body.textContent).toBe('card');
  respondWith(stopped);
  // The form: new futures grids can wait until the market opens.
  expect(screen.getByRole('status').textContent).toBe($st('us_stock_preset_order_tips'));
  // Title and text in place of the card.
  screen.getByText($st('symbol_maintain_tips'));
  screen.getByText($st('snarlow_ame_coin_trade_time_warning'));
  expect(screen.queryByText('card')).toBeNull();
  // An answer that no longer mentions the pair lifts the stop, and the card's content returns
  // without a remount.
  respondWith([]);
  expect(document.body.textContent).toBe('card');
});

test('names the closed stock market', async () => {
  // The tag is the link to the rule below: `us_token_spot` is both in the pair's tags and a key of
  // the rules, so the notice takes that rule's text instead of a general one.
  const stock = pairForTests('DOT/BTC', { tags: ['us_token_spot'] });
  respondWith(stopped);
  const tagRules = { us_token_spot: { non_trading_i18n_key: 'us_stock_market_closed' } };
  vi.mocked(useTagRules).mockReturnValue(tagRules);
  render(<SymbolMaintainTips symbolInfo={stock} botType="grid" />);
  expect(screen.getByRole('status').textContent).toBe($st('us_stock_market_closed'));
});

test('the notice of a pair announces its delisting until then', () => {
  // The offset of 60000 ms puts the delisting one minute ahead; the rerender below moves it one
  // minute into the past, where the notice has to disappear.
  const { rerender } = render(<MarketHoursNotice symbol={{ ...pair, off_at: Date.now() + 60000 }} />);
  expect(screen.getByRole('status').textContent).toMatch(/^DOT\/BTC leaves the market on /);
  rerender(<MarketHoursNotice symbol={{ ...pair, off_at: Date.now() - 60000 }} />);
  expect(screen.queryByRole('status')).toBeNull();
});

test('a market that is closed for a holiday is not announced to close', () => {
  // A Friday, 20 minutes before the end of its session.
  vi.spyOn(Date, 'now').mockReturnValue(Date.UTC(2026, 11, 4, 15, 40));
  // The mocked clock reads 15:40 UTC and the session ends at 16:00 in the same zone, so the
  // schedule alone says that the market is open and about to close.
  const weeks = { fri: { trade: [{ start: '09:30', end: '16:00' }] } };
  vi.mocked(useTradeTimeRule).mockReturnValue({ tz: 'UTC', weeks, is7x24: false });
  render(<MarketHoursNotice symbol={pair} />);
  expect(screen.getByRole('status').textContent).toMatch(/^This market closes in /);
  // The schedule and the clock stay as they were; only the status changes. The closed status must
  // win over the countdown to the session's end.
  respondWith(stopped);
  expect(screen.getByRole('status').textContent).toBe($st('snarlow_ame_coin_trade_time_warning'));
});

test('opens a sheet instead of an action on a stopped pair', async () => {
  // Nothing is really opened: the mock just records the sheet, whose content is rendered by hand
  // further down.
  const push = vi.spyOn(appSheet, 'push').mockReturnValue();
  const request = { $st, symbol: pair };
  // While the pair is tradable the result is false and no sheet is pushed. The single call
  // expected below covers this case too.
  expect(SymbolMaintainUtils.showMaintainSheetIfNeed(request)).toBe(false);
  respondWith([{ symbol: 'DOT/BTC', state: 2 }]);
  // `isGroup`: the text for a group of bots.
  expect(SymbolMaintainUtils.showMaintainSheetIfNeed({ ...request, isGroup: true })).toBe(true);
  expect(push).toHaveBeenCalledOnce();

  // The fallback to an empty array satisfies the type checker if there was no call; the first
  // argument of the call is the sheet.
  const [sheet] = push.mock.calls[0] ?? [];
  render(<SafeAreaProvider initialMetrics={initialWindowMetrics}>{sheet?.content}</SafeAreaProvider>);
  await screen.findByText($st('symbol_maintain_desc_group'));
  const dismissAll = vi.spyOn(appSheet, 'dismissAll');
  await userEvent.click(screen.getByRole('button', { name: $st('got_it_title') }));
  await waitFor(() => expect(dismissAll).toHaveBeenCalled());
});

test('hooks update with the lists while active', () => {
  const { result, rerender } = renderHook(
    ({ active }) => [useMaintainSymbolList(active), useCloseMarketList(active)],
    { initialProps: { active: true } },
  );
  // Loads the list of closed markets itself.
  const tradeTimes = renderHook(() => useTradeTimeInfo({ symbols: ['DOT/BTC', 'A/B'] }));
  respondWith(stopped);
  // One answer feeds both lists: `state` puts the pair in the first and `stock_state` in the
  // second.
  expect(result.current).toEqual([['DOT/BTC'], ['DOT/BTC']]);
  expect([...tradeTimes.result.current.tradeTimeInfoMap]).toEqual([
    ['DOT/BTC', { isTradeTime: false }],
    ['A/B', { isTradeTime: true }],
  ]);
  // An inactive hook keeps its last result. The empty answer that follows would otherwise clear
  // both lists.
  rerender({ active: false });
  respondWith([]);
  expect(result.current).toEqual([['DOT/BTC'], ['DOT/BTC']]);
  // Expects the list of closed markets as an option. Without it, all pairs can be traded.
  const withoutClosedMarkets = renderHook(() => useTradeTimeInfoNew({ symbols: ['A/B'] }));
  expect(withoutClosedMarkets.result.current.tradeTimeInfoMap.get('A/B')).toEqual({ isTradeTime: true });
});
