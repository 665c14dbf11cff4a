/*
 * Adds funds to futures grids on a test exchange, once to an own grid and once to a copy with a
 * hidden range. Parameters from `addFundsParams` first go through the preview hook, then
 * `adjustGrid` sends them, and the bot is read again to see what was stored.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { addFundsParams } from '@/bot/change/position/add';
import { copyForTests } from '@/bot/change/publish/publishForTests';
import {
  accepted,
  gridExchangeForTests,
  gridOf,
  ignoreOutcome,
  openGrid,
  read,
} from '@/bot/change/runningGridsForTests';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import { adjustGrid, useAdjustParamsCheckInfo } from './adjustFuturesGrid';

gridExchangeForTests();

test('checks an added investment, and takes it from the account', async () => {
  const bot = await openGrid();
  const params = addFundsParams(bot, { investment: '200', extraMargin: '50' });
  const { result, rerender, unmount } = renderHook(
    ({ investment }) => useAdjustParamsCheckInfo(bot, { ...params, quote_investment: investment }),
    { initialProps: { investment: '1' } },
  );
  // The first preview must have arrived, or `info` would be undefined after the change of amount
  // anyway.
  await waitFor(() => expect(result.current.info).toBeDefined());
  rerender({ investment: '200' });
  // The preview of the previous amount is dropped.
  expect(result.current.info).toBeUndefined();
  await waitFor(() => expect(result.current.info?.quote_investment_after).toBe('1200'));
  unmount();
  // The balance is read just before sending, so the difference contains only this change: 200 of
  // investment and 50 of margin.
  const before = await availableUsdt();
  expect(await adjustGrid(bot, params, ignoreOutcome)).toMatchObject(accepted);
  expect(before - (await availableUsdt())).toBeCloseTo(250, 6);
  // Added margin is kept apart from the investment, which therefore grows by 200 and not by 250.
  expect(gridOf(await read(bot))).toMatchObject({ quote_investment: 1200, extra_margin: 50 });
});

test('adds funds to a copy without the range that its leader hides', async () => {
  const copy = await copyForTests(await openGrid(), { amount: '1000', isHidden: true });
  // The hidden range reads as NaN. If it got into the parameters, the hook would report an error
  // instead of asking for a preview.
  expect(gridOf(copy)).toMatchObject({ high: Number.NaN, number: Number.NaN });
  const params = addFundsParams(copy, { investment: '200' });
  const { result, unmount } = renderHook(() => useAdjustParamsCheckInfo(copy, params));
  await waitFor(() => expect(result.current.info?.check_result).toBe(true));
  unmount();
  expect(await adjustGrid(copy, params, ignoreOutcome)).toMatchObject(accepted);
  expect(gridOf(await read(copy)).quote_investment).toBe(1200);
});
