/*
 * Checks the limits that the page sends to `changeCard`, the `displayed` values sent with them,
 * and what it derives from stored copies. `mockCardServer` supplies the responses, which a test
 * can alter while the page is open to imitate another device. `changeCard` is a mock, so its
 * recorded arguments are what the tests compare.
 */
import { cleanup, screen } from '@testing-library/react';
import { NEVER, type Observable, of } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { changeCard } from '@/card/changeCard';
import { queryClient } from '@/network/query/cache';
import { Network } from '@/network/request/Network';
import { button, card, field, isDisabled, limit, mockCardServer, open } from './moneyPagesForTests';
import PayCardSpendingLimit from './PayCardSpendingLimit';

// Rejects changes by default, so that the forms keep their input.
vi.mock('@/card/changeCard', () => ({ changeCard: vi.fn(async () => ({ status: 'rejected' })) }));

let responses: ReturnType<typeof mockCardServer>;
beforeEach(() => {
  responses = mockCardServer();
  // Forgets the calls of earlier tests but keeps the rejecting implementation.
  vi.mocked(changeCard).mockClear();
});

test('saves all limits together, and none above its maximum', async () => {
  const user = await open({ PayCardSpendingLimit });
  expect(await isDisabled('Save limits')).toBe(true);
  const day = await field('Per day');
  await user.clear(day);
  await user.type(day, '1500');
  await user.click(await button('Save limits'));
  // 1500 is above the maximum, so validation ends the attempt before any request.
  expect(changeCard).not.toHaveBeenCalled();
  await user.clear(day);
  await user.type(day, '800');
  // Only an accepted change makes the form record the new values as the basis of the next edit.
  vi.mocked(changeCard).mockResolvedValueOnce({ status: 'accepted', reply: true });
  await user.click(await button('Save limits'));
  // The values on which the edit is based.
  const displayed = { TRANSACTION: 500, DAY: 500, MONTH: 500 };
  expect(changeCard).toHaveBeenLastCalledWith('setLimits', { card, ...displayed, DAY: 800, displayed });
  // The next edit is based on what was saved.
  await user.clear(day);
  await user.type(day, '900');
  await user.click(await button('Save limits'));
  const saved = { ...displayed, DAY: 800 };
  // `displayed` has 800 for the day although the mock saved nothing: the form took it from its own
  // accepted change.
  expect(changeCard).toHaveBeenLastCalledWith('setLimits', {
    card,
    ...displayed,
    DAY: 900,
    displayed: saved,
  });
});

test('bases the edit of a limit on the value displayed when the user began to type', async () => {
  // Only intervals are faked, so that polling can be triggered at will. `setTimeout` stays real,
  // as user-event waits with it between key presses.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  const changeOnOtherDevice = async (limits: object, displayedText: string) => {
    Object.assign(responses['card/spending_limit'], limits);
    // The page updates the limits every 10 seconds.
    vi.advanceTimersByTime(10_000);
    await screen.findByDisplayValue(displayedText);
  };
  const user = await open({ PayCardSpendingLimit });
  const day = await field('Per day');
  // Arrives before the user types, so 400 becomes the basis of the edit.
  await changeOnOtherDevice({ DAY: { ...limit, amount_limit: 400 } }, '400');
  await user.clear(day);
  await user.type(day, '200');
  // Waits for the month's 300, because the day's field keeps the typed 200 and can't display the
  // new 350.
  await changeOnOtherDevice(
    { DAY: { ...limit, amount_limit: 350 }, MONTH: { ...limit, amount_limit: 300 } },
    '300',
  );
  await user.click(await button('Save limits'));
  // The day was edited, so its basis stays 400 and not 350, which lets the conflict be noticed.
  // The month wasn't edited, so both its value and its basis follow the server to 300.
  expect(changeCard).toHaveBeenLastCalledWith('setLimits', {
    card,
    TRANSACTION: 500,
    DAY: 200,
    MONTH: 300,
    displayed: { TRANSACTION: 500, DAY: 400, MONTH: 300 },
  });
});

test('derives neither spending nor declined payments from stored limits, which can be from an earlier month', async () => {
  const used = { ...limit, used_amount_limit: 500 };
  // Taken before the mock is replaced, so that all other requests still get their usual responses.
  const get = vi.mocked(Network.get).getMockImplementation()!;
  const respondWith = (limits: Observable<object>) =>
    vi
      .mocked(Network.get)
      .mockImplementation((request) =>
        request.url.endsWith('/spending_limit') ? (limits as never) : get(request),
      );
  respondWith(of({ TRANSACTION: limit, DAY: used, MONTH: used }));
  await open({ PayCardSpendingLimit });
  await screen.findByText('New payments are declined');
  // The day and the month have used 500 of 500. The limit per payment has no such hint.
  expect(screen.getAllByText(/already spent/)).toHaveLength(2);
  expect(screen.getByText('500')).toBeTruthy();
  // Opens the page again with the stored copy only.
  cleanup();
  queryClient.clear();
  respondWith(NEVER);
  await open({ PayCardSpendingLimit });
  // Waits until the form is rendered from the stored copy. Without this, the checks for missing
  // texts would also pass on a page that is still loading.
  await field('Per day');
  expect(screen.queryByText(/declined$/)).toBeNull();
  expect(screen.queryByText('500')).toBeNull();
});
