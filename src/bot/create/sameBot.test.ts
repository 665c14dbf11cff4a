import { of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { invalidFormError } from '@/bot/invalidFormError';
import { forgetPendingChanges } from '@/change/recovery/lostResponsesForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { notifyUserChange } from '@/network/user/userChange';
import type { CreationResult } from './createOrder';
import { startBot } from './startBot';

/** The bot that the app finds when it searches the server for the result of a lost request. */
const started = vi.hoisted(() => ({ bot: undefined as CreationResult | undefined }));
vi.mock('@/base/route/navigation', () => ({ navigate: vi.fn() }));
vi.mock('./checks/marketQueries', () => ({ querySymbolStatus: () => of({ status: 0 }) }));
vi.mock('@/bot/screens/create/confirmBot', () => ({ confirmBot: () => of(true) }));
vi.mock('./checks/identityGate', () => ({ CreateOrderPrepare: () => of(true) }));
vi.mock('./findCreated', () => ({
  findCreated: (_sent: unknown, { type }: { type: string }) =>
    of(started.bot?.orderType === type ? started.bot : undefined),
}));

beforeEach(() => {
  vi.useFakeTimers();
  setDependenciesForTests('http://127.0.0.1:9');
  forgetPendingChanges();
  started.bot = undefined;
});
afterEach(() => void vi.useRealTimers());

const bot: CreationResult = { status: 'open', orderId: '7', orderType: 'grid_v5', orderData: {} };

// Each case: changed settings, coin and balance of the second attempt, and the number of creation requests for both attempts.
// 1 means that the app treats the second as a repetition of the first, 2 that it creates another bot.
test.each([
  ['the suggested range has changed', { top: '71000' }, 'BTC', 1000, 1],
  ['the first one has used the balance', {}, 'BTC', 0, 1],
  ['it has another pair', {}, 'ETH', 1000, 2],
  ['it has a higher investment', { invest: '200' }, 'BTC', 1000, 2],
])('recognises a repeated creation after a lost response: %s', async (_, typed, base, available, times) => {
  const create = vi.fn();
  const press = (grid: { invest: string; top: string }, coin: string, money: number) =>
    startBot(
      {
        typed: grid,
        dedupeKey: { invest: grid.invest },
        // Added to the form before each check: the current balance, which the first bot may have used.
        now: () => ({ money }),
        build: (form) => {
          if (Number(form.invest) > form.money) throw invalidFormError('Not enough');
          return { gridProParam: { type: 'grid_v5', base: coin, quote: 'USDT', top: form.top } };
        },
        summary: () => ({ rows: [] }),
        create,
      },
      { kind: { key: 'grid_v5', type: 'grid_v5' }, pair: { base: coin, quote: 'USDT' } },
    );
  create.mockReturnValueOnce(throwError(() => ({ code: -1, isUnknown: true })));
  const first = press({ invest: '100', top: '70000' }, 'BTC', 1000);
  // The app searches for the bot of the first request, but finds none.
  await vi.advanceTimersByTimeAsync(9000);
  expect((await first).status).toBe('unknown');
  started.bot = bot;
  create.mockReturnValue(of(bot));
  const second = press({ invest: '100', top: '70000', ...typed }, base, available);
  await vi.advanceTimersByTimeAsync(9000);
  expect((await second).status).toBe('accepted');
  expect(create).toHaveBeenCalledTimes(times);
});

test('finds the bot of a lost request after a restart if its investment has left too little balance', async () => {
  const create = vi.fn(() => throwError(() => ({ code: -1, isUnknown: true })));
  const press = (money: number) =>
    startBot(
      {
        // The form for leverage grids also creates short ones, which have a type of their own.
        type: 'gridLeverageShort',
        typed: { invest: '100' },
        build: ({ invest }) => {
          if (Number(invest) > money) throw invalidFormError('Not enough');
          return { gridProParam: { type: 'gridLeverageShort', base: 'BTC', quote: 'USDT' } };
        },
        create,
      },
      { kind: { key: 'gridLeverage', type: 'gridLeverage' }, pair: { base: 'BTC', quote: 'USDT' } },
    );
  const first = press(1000);
  await vi.advanceTimersByTimeAsync(9000);
  expect((await first).status).toBe('unknown');
  // Clears the state in memory, like a restart.
  notifyUserChange();
  started.bot = { ...bot, orderType: 'gridLeverageShort' };
  const second = press(0);
  await vi.advanceTimersByTimeAsync(9000);
  expect(await second).toMatchObject({ status: 'accepted', isEarlier: true });
  expect(create).toHaveBeenCalledTimes(1);
});
