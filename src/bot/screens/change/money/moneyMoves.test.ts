/*
 * Checks with fake timers when the sheet of a transfer closes and whether the arrival is
 * celebrated: on success, after a failure, after ten seconds of waiting, and after a change of
 * user. `follow` starts a transfer and returns its spies with a function that ends it, so each
 * test chooses when the reply comes.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Moved } from '@/bot/change/changeBot';
import { tellUserChange } from '@/network/user/userChange';
import { followMoney } from './moneyMoves';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

const follow = () => {
  const [close, celebrate] = [vi.fn(), vi.fn()];
  const words = {
    type: 'margin',
    direction: 'in',
    done: 'It is there',
    failed: 'It is back',
    celebrate,
  } as const;
  const { onAccepted, tell } = followMoney(words, close);
  // Accepted at once, so the ten seconds count from the call of `follow`.
  onAccepted();
  return { close, celebrate, end: (reply: Moved) => tell({ end: 'accepted', reply }) };
};

test('the sheet goes with the money, and stays for another try when that has not arrived', () => {
  const [arrived, failed] = [follow(), follow()];
  vi.advanceTimersByTime(3000);
  expect(arrived.close).not.toHaveBeenCalled();
  arrived.end('done');
  expect(arrived.close).toHaveBeenCalledTimes(1);
  expect(arrived.celebrate).toHaveBeenCalledTimes(1);
  failed.end('failed');
  // Goes far past the ten seconds, so a wait that outlived the failure would show up as a call of
  // `close`.
  vi.advanceTimersByTime(60_000);
  expect(failed.close).not.toHaveBeenCalled();
});

test('after ten seconds the user gets the app back, unless somebody else uses it by then', () => {
  const slow = follow();
  vi.advanceTimersByTime(10_000);
  expect(slow.close).toHaveBeenCalledTimes(1);
  // By now the user does something else.
  slow.end('done');
  expect(slow.celebrate).not.toHaveBeenCalled();
  const left = follow();
  tellUserChange();
  vi.advanceTimersByTime(10_000);
  expect(left.close).not.toHaveBeenCalled();
});
