/*
 * Tests the period selector of a published bot and the bitcoin returns against a sandbox server
 * that both tests share. Faults added to the sandbox stay until they are cleared, so a test that
 * adds one must also remove it.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom, from } from 'rxjs';
import { afterAll, expect, test } from 'vitest';
import { useBTCPerformance } from '@/bot/published/bitcoinReturns';
import { publishedBot, publishedKey } from '@/bot/published/publishedBot';
import { getHotBotRankList } from '@/bot/published/rankings/rankings';
import { day } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { startSandbox } from '../../../../sandbox/startSandbox';
import { BotStatisticPeriodSelector } from './BotStatisticPeriodSelector';

/**
 * Awaited at the top level, so the tests are not registered until the server runs and its origin
 * is known.
 */
const sandbox = await startSandbox();
setDependenciesForTests(sandbox.origin);
afterAll(() => sandbox.close());

test('keeps the selected period when returns load late, and shows the chart while they fail', async () => {
  // Uses the first bot of the sandbox's ranking. An empty ranking leaves `listed` undefined, which
  // ends in the error below instead of a confusing failure later.
  const [listed] = (await firstValueFrom(getHotBotRankList())).rows;
  const bot = listed && (await firstValueFrom(from(publishedBot(listed).queryFn())));
  if (!bot) throw new Error('Nobody lets others copy a bot');
  // Only the figures fail: the chart has a request of its own.
  sandbox.faults.add({ path: '/kolTApi/trading_bot/overview', kind: 'errorCode' });
  render(<BotStatisticPeriodSelector bot={bot} isVisible />);
  expect(await screen.findByRole('img', { name: 'Return over time' })).toBeTruthy();
  expect(screen.getAllByText('--').length).toBeGreaterThan(1);
  // The period is changed while the figures are still missing; the last expectation checks that
  // loading them doesn't switch it back.
  await userEvent.setup().click(screen.getByRole('tab', { name: '7 days' }));
  sandbox.faults.clear();
  // Reloads all data of the bot, including the figures.
  await act(() => queries.refresh(publishedKey(bot)));
  await waitFor(() => expect(screen.queryByText('--')).toBeNull());
  expect(screen.getByText('Return in 7 days')).toBeTruthy();
});

test('hides the bitcoin line for returns in another coin, even if it is loaded', async () => {
  // Computed once outside the hook, so that both renders pass the same start. A new time on each
  // render would change the hook's input.
  const start = Date.now() - day;
  const { result, rerender } = renderHook((enabled: boolean) => useBTCPerformance({ start, enabled }), {
    initialProps: true,
  });
  // Data must have arrived first, otherwise the empty list at the end would prove nothing.
  await waitFor(() => expect(result.current.length).toBeGreaterThan(1));
  // The chart disables the query if the returns aren't in dollars.
  rerender(false);
  expect(result.current).toEqual([]);
});
