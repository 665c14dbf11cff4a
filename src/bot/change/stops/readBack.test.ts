/*
 * Tests how a requested stop is compared with a bot's record, and when a difference leads to a
 * warning. Loading the bot and showing the toast are mocked, and fake timers let the delayed
 * checks run at once.
 */
import { type Observable, of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { readBot } from '@/bot/change/readBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toast } from '@/component/toast/toast';
import { stopEquals, warnIfStopDiffers } from './readBack';

vi.mock('@/component/toast/toast', () => ({ toast: vi.fn() }));
vi.mock('@/bot/change/readBot', () => ({ readBot: vi.fn() }));
beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
  // Resets the calls of `toast`, which would otherwise add up over the cases.
  vi.clearAllMocks();
});

const withStop = (loss_stop: string, isRunning = true) =>
  of({ isRunning, originOrderData: { loss_stop } } as unknown as ExchangeOrder);

test('compares both stop prices of a neutral grid', () => {
  const record = { loss_stop: '90', loss_stop_high: '110' };
  const matches = (high: string) => stopEquals(record, 'stop-loss', { value: '90', stop_high_price: high });
  // Texts are compared as numbers, so "110.0" equals "110". An empty upper price counts as 0 and
  // differs.
  expect([matches('110.0'), matches('120'), matches('')]).toEqual([true, false, false]);
});

test.each<[string, Observable<ExchangeOrder>[], number]>([
  ['is as requested', [withStop('-0.20')], 0],
  ['appears a little later', [withStop('0'), withStop('-0.2')], 0],
  ['has lost its sign', [withStop('0.2')], 1],
  ['has closed the bot', [withStop('0.2', false)], 0],
  ['can not be read', [throwError(() => ({ code: 500 }))], 0],
])(
  'warns only if the bot runs with another stop than requested: one that %s',
  async (_, responses, warnings) => {
    // The bot is loaded several times. The last response is repeated.
    for (const response of responses) vi.mocked(readBot).mockReturnValueOnce(response);
    vi.mocked(readBot).mockReturnValue(responses.at(-1) ?? of(undefined));
    warnIfStopDiffers({ id: '1', orderType: 'grid_v5' }, ({ originOrderData }) =>
      // Negative, as it is a loss of 20% and not a price.
      stopEquals(originOrderData, 'stop-loss', { value: '-0.2' }),
    );
    // Longer than all checks take.
    await vi.advanceTimersByTimeAsync(20_000);
    // The wrong sign is found after 500, 2,500 and 4,500 milliseconds, but only the last check
    // warns, so there is one toast and not three.
    expect(toast).toHaveBeenCalledTimes(warnings);
  },
);
