/*
 * Runs the sheet for withdrawing the profits of several bots against mocks for the list of bots,
 * the transfer request and the persistent notice. The first test queues one reply per bot, presses
 * the sheet's button and the confirmation, and then checks three effects: whether the sheet
 * closes, whether the notice appears and what the toast says. `withdrawAllProfits` isn't mocked,
 * so its handling of mixed replies is tested along with the sheet. The second test renders the
 * sheet again with fewer bots to check the fallback from a tab that has become empty.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { transferOfBot, type TransferResult } from '@/bot/change/transferOfBot';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { PhoneForTests } from '@/component/page/PhoneForTests';
import * as toasts from '@/component/toast/toast';
import GridProfitReleaseAll from './GridProfitReleaseAll';
import { type WithdrawableBot, useWithdrawableBots } from './useWithdrawableBots';

// Only the request is replaced, and the other exports of the module stay real. Vitest moves
// `vi.mock` calls above the imports, so the sheet gets the mocks as well.
vi.mock('@/bot/change/transferOfBot', async (original) => ({
  ...(await original()),
  transferOfBot: vi.fn(),
}));
vi.mock('@/component/alert/showPersistentNotice', () => ({ showPersistentNotice: vi.fn() }));
vi.mock('./useWithdrawableBots', () => ({ useWithdrawableBots: vi.fn() }));

/**
 * `received` must be numeric text: otherwise the sheet treats the leader's share as unknown and
 * leaves the bot unselected.
 */
const bot = { orderType: 'grid_v5', coin: 'USDT', maxAmount: '5', received: '5', details: '' };
const acceptedTransfer = (state: TransferResult['state']): ChangeOutcome<TransferResult> => ({
  status: 'accepted',
  reply: { state },
});
// `done` is the number of requests that were accepted before.
const unanswered: ChangeOutcome<TransferResult> = { status: 'unknown', done: 0 };
const rejected: ChangeOutcome<TransferResult> = { status: 'rejected', error: undefined, done: 0 };

// Rejected and failed transfers can be retried. Others can't, as that could move the money twice.
test.each([
  { outcomes: [acceptedTransfer('done'), acceptedTransfer('underWay')], closesSheet: true },
  { outcomes: [acceptedTransfer('done'), unanswered], closesSheet: true, hasUnansweredRequest: true },
  { outcomes: [unanswered, rejected], closesSheet: false, hasUnansweredRequest: true, reportsDone: false },
  { outcomes: [acceptedTransfer('done'), acceptedTransfer('failed')], closesSheet: false },
])(
  'closes the sheet after %j only if there is nothing to retry, and reports what succeeded',
  async ({ outcomes, closesSheet, hasUnansweredRequest = false, reportsDone = true }) => {
    // The real toast still runs. Spying on it again gives the same spy, so the calls of the
    // previous case have to be cleared.
    const showToast = vi.spyOn(toasts, 'toast').mockClear();
    vi.mocked(showPersistentNotice).mockClear();
    // Replies are used up in the order of the requests, so the first outcome belongs to the first
    // request.
    for (const outcome of outcomes) vi.mocked(transferOfBot).mockResolvedValueOnce(outcome);
    const rows = outcomes.map(
      (_, i) => ({ ...bot, orderId: String(i), name: `Bot ${i}` }) as WithdrawableBot,
    );
    vi.mocked(useWithdrawableBots).mockReturnValue({ rows, list: {} } as ReturnType<
      typeof useWithdrawableBots
    >);
    const onDone = vi.fn();
    render(
      <PhoneForTests>
        <GridProfitReleaseAll onDone={onDone} />
        <OverlayHost />
      </PhoneForTests>,
    );
    // The calls of this mock aren't cleared between the cases, so the two new requests are counted
    // from here.
    const before = vi.mocked(transferOfBot).mock.calls.length;
    // The button names the number of bots. The last button then confirms.
    await userEvent.click(screen.getByRole('button', { name: /2/ }));
    const buttons = await screen.findAllByRole('button');
    // The fallback only satisfies the type, as `findAllByRole` rejects if it finds no button.
    await userEvent.click(buttons.at(-1) ?? document.body);
    await waitFor(() => expect(vi.mocked(transferOfBot).mock.calls.length).toBe(before + 2));
    // `waitFor` can return as soon as the second request is made. This lets its reply be handled
    // before the checks.
    await act(() => Promise.resolve());
    expect(onDone).toHaveBeenCalledTimes(closesSheet ? 1 : 0);
    expect(showPersistentNotice).toHaveBeenCalledTimes(hasUnansweredRequest ? 1 : 0);
    // A transfer that is under way doesn't count as done: `done` with `underWay` gives "1 of 2
    // done". Without any success there is no toast.
    expect(showToast.mock.calls.map(([message]) => message)).toEqual(reportsDone ? ['1 of 2 done'] : []);
  },
);

test('shows the other bots once the selected group has no profit any more', async () => {
  const rowOf = (name: string, orderType: string) =>
    ({ ...bot, orderId: name, name, orderType }) as WithdrawableBot;
  const futuresGrid = rowOf('Futures', 'future_grid_v4');
  const show = (rows: WithdrawableBot[]) => {
    vi.mocked(useWithdrawableBots).mockReturnValue({ rows, list: {} } as ReturnType<
      typeof useWithdrawableBots
    >);
    return <GridProfitReleaseAll onDone={() => {}} />;
  };
  // `rerender` keeps the state of the sheet, so "Spot" is still the selected group when the only
  // spot bot disappears.
  const { rerender } = render(show([rowOf('Grid', 'grid_v5'), futuresGrid]), { wrapper: PhoneForTests });
  await userEvent.click(screen.getByRole('tab', { name: 'Spot' }));
  expect(screen.getAllByRole('checkbox')).toHaveLength(1);
  rerender(show([futuresGrid]));
  expect(screen.getByRole('checkbox', { name: /^Futures/ })).toBeTruthy();
});
