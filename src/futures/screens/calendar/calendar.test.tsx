/*
 * Opens the profit calendar against a sandbox server at noon on 1 March 2026 and checks the month
 * shown and the months on offer. The sandbox and the app's clock get the same start time, so both
 * agree on what yesterday was.
 */
import { screen, within } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { syncServerTime } from '@/network/clock/now';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../sandbox/startSandbox';
import FuturesProfitCalendar from './FuturesProfitCalendar';

// The synchronised clock outlives a test, so it is set back to the real time.
afterEach(() => syncServerTime(Date.now()));

test('opens with the previous month on the first day of a month, and offers no later month', async () => {
  // Months count from 0, so this is 1 March in local time. Yesterday was 28 February.
  const startTime = new Date(2026, 2, 1, 12).getTime();
  const sandbox = await startSandbox({ startTime });
  onTestFinished(() => sandbox.close());
  signInForTests(sandbox.origin, signedIn, { isEnableManualAccount: true });
  syncServerTime(startTime);
  // The height of the month list depends on the window.
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: 844, scale: 1, fontScale: 1 });
  const pages = { Home: () => 'Home', FuturesProfitCalendar };
  const user = await openPageForTests(pages, 'FuturesProfitCalendar');
  // The day and its profit: a day without trades has a known profit of 0.
  const last = await screen.findByText('28');
  // "28" is the day and "0" its profit, without decimals.
  expect(last.parentElement?.textContent).toBe('280');
  // February 2026 has 28 days, so a 29 would belong to another month.
  expect(screen.queryByText('29')).toBeNull();
  await user.click(screen.getByRole('button', { name: 'February 2026' }));
  const months = within(await screen.findByRole('radiogroup')).getAllByRole('radio');
  // The server has no data before February 2023.
  expect([months[0]?.textContent, months.at(-1)?.textContent]).toEqual(['February 2026', 'February 2023']);
});
