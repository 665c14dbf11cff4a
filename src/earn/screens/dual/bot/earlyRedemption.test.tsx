/*
 * Follows an early redemption from the menu to the server's answer, and checks when it is refused.
 * Replies of `DCAutoApi` are altered to get states that the demo bots lack, and the clock is moved
 * for the limit of one hour before the end.
 */
import { act, screen } from '@testing-library/react';
import { map, NEVER } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { DCAutoApi } from '@/earn/dual/bot/autoRequests';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { dualBots } from '@/earn/dual/dualForTests';
import { sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import { now, syncServerTime } from '@/network/clock/now';
import { hour, minute } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import AutoOrderRedeem from './AutoOrderRedeem';
import { endOf, openBot } from './openBotForTests';

const { simulate } = sandboxAtNoonForTests();
afterEach(discardSheets);

test('early redemption shows the payout before it is confirmed', async () => {
  const { user, choose, latest } = await openBot();
  await choose('Leave early');
  await user.click(await screen.findByRole('button', { name: /^Leave with/ }));
  await screen.findByText('The money is on its way');
  expect(await latest()).toMatchObject({ sub_state: 'redeem_closed' });
});

test('a copied bot can be redeemed although the leader’s share is unknown', async () => {
  // Taken before the spy replaces it. Calling `DCAutoApi.order` inside the mock would call the
  // mock again without end.
  const { order } = DCAutoApi;
  const fetchBot = (id: string) =>
    order(id).pipe(map((bot) => ({ ...bot, copy_from: '7', share_ratio: undefined })));
  vi.spyOn(DCAutoApi, 'order').mockImplementation(fetchBot);
  const { choose } = await openBot();
  await choose('Leave early');
  await screen.findByText(/^The leader of the bot may get a part/);
  // The digit requires a real amount on the button: an unknown share counts as 0, so the payout
  // can still be calculated.
  expect(screen.getByRole('button', { name: /^Leave with \d/ })).toHaveProperty('disabled', false);
});

test('early redemption is rejected in the last hour of an investment', async () => {
  // The earliest end, so no other demo bot's round is over at the simulated time. `endOf` gives 0
  // without a round, so this relies on the bots having one.
  const end = Math.min(...(await queries.fetch(dualBots)).map(endOf));
  await simulate('clock', { time: end - 30 * minute });
  // The app only compares its clock with the server's from time to time.
  syncServerTime(end - 30 * minute);
  const { user, choose } = await openBot((bot) => endOf(bot) === end);
  await choose('Leave early');
  expect(await screen.findByText('Too late to leave early')).toBeTruthy();
  await user.click(screen.getByRole('button', { name: 'Got it' }));
});

// In the second case one minute is left, which is within the last hour, yet the finished
// redemption has to take precedence.
test.each([
  ['redeemed elsewhere', { redeem_state: 'REDEEMED' }, 2 * hour, 'You left before the end.'],
  [
    'redeemed elsewhere, shortly before its end',
    { redeem_state: 'REDEEMED' },
    minute,
    'You left before the end.',
  ],
  ['still being placed', { investment_state: 'SUBMITTED' }, 2 * hour, /^Something changed/],
] as const)('an investment is not called too late to leave: %s', async (_, state, left, text) => {
  const { order } = DCAutoApi;
  const [bot] = await queries.fetch(dualBots);
  if (!bot) throw new Error('There is no bot');
  // `now()` is read for each reply, so the end stays `left` ahead after a refetch too.
  const change = ({ current_invest: round, ...rest }: DualAutoBotOrder): DualAutoBotOrder => ({
    ...rest,
    current_invest: round && { ...round, ...state, expire_time: now() + left },
  });
  vi.spyOn(DCAutoApi, 'order').mockImplementation((id) => order(id).pipe(map(change)));
  await openPageForTests(
    { Home: () => 'Home', Bot: () => <AutoOrderRedeem bot={bot} onDone={() => {}} /> },
    'Bot',
  );
  await screen.findByText(text);
  expect(screen.queryByText('Too late to leave early')).toBeNull();
});

test('a redemption that is being sent when the last hour begins still shows its progress', async () => {
  const { bot, user, choose } = await openBot();
  // `NEVER` doesn't emit or complete, so the request stays pending for the rest of the test.
  vi.spyOn(DCAutoApi, 'redeem').mockReturnValue(NEVER);
  await choose('Leave early');
  const leave = await screen.findByRole('button', { name: /^Leave with/ });
  await user.click(leave);
  // The request may follow the tap with a delay. It has to be under way before the clock moves.
  await vi.waitFor(() => expect(DCAutoApi.redeem).toHaveBeenCalled());
  // The last hour begins. Without the pending request, the sheet would now show that it is too late to redeem.
  syncServerTime(endOf(bot) - 30 * minute);
  await act(() => queries.refresh(['earnDual']));
  expect(screen.queryByRole('button', { name: 'Try again' })).toBeNull();
  // `leave` was found before the refresh. Still being connected means that the sheet kept this
  // very button and didn't replace its content.
  expect(leave.isConnected).toBe(true);
  expect(leave.getAttribute('aria-busy')).toBe('true');
});
