import { type Observable, of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { readBot } from '@/bot/change/readBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toast } from '@/component/toast/toast';
import { hasStop, warnIfStopDiffers } from './readBack';

vi.mock('@/component/toast/toast', () => ({ toast: vi.fn() }));
vi.mock('@/bot/change/readBot', () => ({ readBot: vi.fn() }));
beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
  vi.clearAllMocks();
});

const withStop = (loss_stop: string, isRunning = true) =>
  of({ isRunning, originOrderData: { loss_stop } } as unknown as ExchangeOrder);

test('a neutral grid has both of its stops, or another one than was set', () => {
  const record = { loss_stop: '90', loss_stop_high: '110' };
  const isKept = (high: string) => hasStop(record, 'stop-loss', { value: '90', stop_high_price: high });
  expect([isKept('110.0'), isKept('120'), isKept('')]).toEqual([true, false, false]);
});

test.each<[string, Observable<ExchangeOrder>[], number]>([
  ['is as it was set', [withStop('-0.20')], 0],
  ['is known a little later', [withStop('0'), withStop('-0.2')], 0],
  ['has lost its sign', [withStop('0.2')], 1],
  ['has ended the bot', [withStop('0.2', false)], 0],
  ['can not be read', [throwError(() => ({ code: 500 }))], 0],
])('of a stop that %s the user is warned as needed', async (_, answers, warnings) => {
  for (const answer of answers) vi.mocked(readBot).mockReturnValueOnce(answer);
  vi.mocked(readBot).mockReturnValue(answers.at(-1) ?? of(undefined));
  warnIfStopDiffers({ id: '1', orderType: 'grid_v5' }, ({ originOrderData }) =>
    hasStop(originOrderData, 'stop-loss', { value: '-0.2' }),
  );
  await vi.advanceTimersByTimeAsync(20_000);
  expect(toast).toHaveBeenCalledTimes(warnings);
});
