/*
 * Tests how `useInvestmentSource` combines the selected source, the loaded stage and the traded
 * pair. The selection and the query cache live outside the hook, so a test that needs a fresh
 * stage selects the own balance and drops the cached stage first. Loaded results are awaited,
 * while effects of a selection are read directly after `act`.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { transferOrderAPIToUI } from '@/futures/oneClick/OneClickOrder';
import * as orderLists from '@/futures/oneClick/orderLists';
import { propTradingStage } from '@/futures/propTrading/propTradingStage';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { defaultFutureSymbol } from '@/market/selection/defaultSymbols';
import { propTradingSymbolTag } from '@/market/tags/ExchangeSymbolTags';
import { queries } from '@/network/query/queries';
import { ownBalance } from './investmentSource';
import { selectInvestmentSource, refreshInvestmentSources, useInvestmentSource } from './useInvestmentSource';

const { simulate } = shareExchangeForTests();

// In a stage of prop trading, users trade with funds of the exchange. Only the first pair allows this, because of its tag.
const traded = pairForTests('BTC.PERP/USDT', { tags: [propTradingSymbolTag] });
/**
 * Has neither the tag nor USDT as its quote, so a stage can't be used for it.
 */
const pairWithoutStage = pairForTests('USDT.PERP/BTC');

test('an inactive form uses the own balance, as it loads no stage', () => {
  selectInvestmentSource({ type: 'propTrading', kind: 'multi_rich_real', left: '1' });
  const isActive = false;
  const { result } = renderHook(() => useInvestmentSource(traded, isActive));
  // Read without waiting: a form that loads nothing must not stay in the unknown state, even with
  // a stage selected.
  expect(result.current).toMatchObject({ source: ownBalance, isSourceKnown: true });
});

test('a selected stage that has ended counts as expired', async () => {
  // The sandbox has no stage yet: `selectNewStage` starts the first one.
  selectInvestmentSource({ type: 'propTrading', kind: 'multi_rich_real', left: '1' });
  const { result } = renderHook(() => useInvestmentSource(traded));
  // Both flags are checked together, because a stage that is still loading is also missing from
  // the offers but has not expired.
  await waitFor(() => expect(result.current).toMatchObject({ hasSourceExpired: true, isSourceKnown: true }));
});

/**
 * Starts a stage with funds of 1000 and selects it as the hook offers it, so that its kind and
 * remaining funds are the loaded ones.
 */
const selectNewStage = async () => {
  act(() => selectInvestmentSource(ownBalance));
  // Without this, a cached reply from an earlier test could hide the new stage.
  queries.drop(propTradingStage.key);
  await simulate('futures/stage', { funds: '1000' });
  // The pair is a prop, so that `rerender` can change it while the selection stays.
  const { result, rerender } = renderHook((pair) => useInvestmentSource(pair), { initialProps: traded });
  await waitFor(() => expect(result.current.offered.some(({ type }) => type === 'propTrading')).toBe(true));
  const stage = result.current.offered.find(({ type }) => type === 'propTrading') ?? ownBalance;
  act(() => selectInvestmentSource(stage));
  return { stage, result, rerender };
};

test('a selected stage is excluded for pairs that it does not allow', async () => {
  const { result, rerender } = await selectNewStage();
  expect(result.current).toMatchObject({
    source: { type: 'propTrading', left: '1000' },
    excludedSource: undefined,
  });
  // Changing the pair doesn't deselect the stage: it moves to `excludedSource`, where the form can
  // still name it.
  rerender(pairWithoutStage);
  expect(result.current.excludedSource).toMatchObject({ type: 'propTrading' });
  // At the start of the app, the default pair has no tags yet.
  rerender(defaultFutureSymbol);
  expect(result.current.excludedSource).toBeUndefined();
  act(() => selectInvestmentSource(ownBalance));
  expect(result.current).toMatchObject({ source: ownBalance, excludedSource: undefined });
});

test('a stage stays selected after a restart, and is unknown until it is loaded', async () => {
  const { stage } = await selectNewStage();
  // As after a restart.
  queries.drop(propTradingStage.key);
  const { result } = renderHook(() => useInvestmentSource(traded));
  // Checked before the reply can arrive. The selection is remembered, but its funds are not.
  expect(result.current.isSourceKnown).toBe(false);
  await waitFor(() => expect(result.current).toMatchObject({ isSourceKnown: true, source: stage }));
});

test('an expired bonus is replaced by the own balance only after a position was opened', async () => {
  const { result } = renderHook(() => useInvestmentSource(traded));
  // The user has no bonus with this id, so it counts as expired.
  act(() => selectInvestmentSource({ type: 'bonus', id: 'over', amount: '20' }));
  // The expired bonus stays selected, so the user can be told about it instead of silently paying
  // from the own balance.
  await waitFor(() => expect(result.current).toMatchObject({ hasSourceExpired: true, isSourceKnown: true }));
  // Called after an opening that used a bonus or a stage.
  act(refreshInvestmentSources);
  expect(result.current).toMatchObject({ source: ownBalance, hasSourceExpired: false });
});

test('the remaining funds of a stage are NaN if the investment of a position is unknown', async () => {
  queries.drop(propTradingStage.key);
  await simulate('futures/stage', { funds: '1000' });
  // Two positions with funds of the stage, the second without the invested amount.
  const paid = { investment_from: 'FUTURES_LITE_PROP_TRADING_REAL' };
  // The second position lacks `quote_invest`. Counting it as zero would show 1000 - 300 = 700 as
  // remaining, more than may be left, so the unknown amount has to make the whole result NaN.
  const positions = [{ ...paid, quote_invest: '300' }, paid].map(transferOrderAPIToUI);
  const listed = vi.spyOn(orderLists, 'useActiveOrderList').mockReturnValue(positions);
  const { result } = renderHook(() => useInvestmentSource(traded));
  await waitFor(() =>
    expect(result.current.offered).toContainEqual(expect.objectContaining({ left: 'NaN' })),
  );
  // Puts the real list back, as the spy replaces it for the whole module.
  listed.mockRestore();
});
