/*
 * Checks what a change to the exits of a one-click position sends and how it ends, with
 * `OneClickAPI` replaced by spies. `positionWith` builds the position that `getOrder` returns as
 * the latest record, so a test controls what the code finds when it loads or searches. Time is
 * faked: a test starts the change, advances the clock and only then awaits the outcome.
 */
import { of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { pendingChangeStore } from '@/change/recovery/pendingChangeStore';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { transferOrderAPIToUI } from '@/futures/oneClick/OneClickPosition';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import type { Exit, Exits } from './exit';
import { setOneClick, setPart } from './setOneClick';

beforeEach(() => {
  vi.useFakeTimers();
  setDependenciesForTests('http://localhost');
  // Every position here has the id 1, so an unanswered change left by one test could otherwise
  // affect the next.
  pendingChangeStore.forget();
});
afterEach(() => void vi.useRealTimers());

const positionWith = (...exits: object[]) =>
  transferOrderAPIToUI({
    hm_order_id: '1',
    status: 'open',
    base: 'BTC.PERP',
    quote: 'USDT',
    hm_order_data: { portfolio: [{ base: 'BTC.PERP', side: 'BUY', qty_long: '1', qty_short: '0' }] },
    tp_sl_params_v3: { loss_conf_list: exits },
  });

const profit: Exit = { mode: 'tp', by: 'percent', value: '50' };
const stop: Exit = { mode: 'sl', by: 'percent', value: '10' };
test.each<[string, Exits | undefined, Exit[], Exit[] | 'nothing']>([
  ['the stop-loss that was shown', [{ ...profit, value: '' }, stop], [profit], [profit, stop]],
  ['a stop-loss that nobody knows', undefined, [profit], 'nothing'],
  ['whatever was there, once both are chosen', undefined, [profit, stop], [profit, stop]],
])('a record that tells no exits: a new take-profit leaves %s', async (_, shown, chosen, sent) => {
  const order = positionWith();
  vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(of(order));
  // The reset drops the calls of an earlier row, as the last assertion compares the whole list of
  // calls.
  const edit = vi.spyOn(OneClickAPI, 'editTPSL').mockReset().mockReturnValue(of({}));
  const ending = setOneClick({ ...order, exits: shown }, chosen, () => {});
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await ending).toMatchObject(
    sent === 'nothing' ? { end: 'refused', error: { code: 'FIGURE_UNKNOWN' } } : { end: 'accepted' },
  );
  expect(edit.mock.calls.map(([{ tpsl }]) => tpsl)).toEqual(sent === 'nothing' ? [] : [sent]);
});

test('a part’s exit that may still be on its way is sent as the same one, whatever was set after it', async () => {
  const order = positionWith();
  vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(of(order));
  vi.spyOn(OneClickAPI, 'tpslRecords').mockReturnValue(of({ rows: [], next: undefined }));
  const add = vi.spyOn(OneClickAPI, 'addPartExit').mockReturnValue(of({}));
  // Only the first request loses its answer. The search then finds neither a partial exit nor a
  // record, so that change ends as unknown.
  add.mockReturnValueOnce(throwError(() => ({ isUnknown: true })));
  const ends: string[] = [];
  for (const value of ['10', '20', '10']) {
    const ending = setPart(order, { mode: 'sl', by: 'percent', value, quantity: '0.5' }, () => {});
    await vi.advanceTimersByTimeAsync(10_000);
    ends.push((await ending).end);
  }
  expect(ends).toEqual(['unknown', 'accepted', 'accepted']);
  const [lost, other, again] = add.mock.calls.map(([, , once]) => once);
  // The third change equals the first, so it must pass on the same request id, although the change
  // to 20 came between.
  expect(again).toBe(lost);
  expect(other).not.toBe(lost);
});

test.each([
  ['equals one that stood there before is not taken for that', -minute, 'unknown'],
  ['stands is found', 0, 'accepted'],
])('a part’s exit whose answer was lost, and that %s', async (_, age, end) => {
  // The server's form of the exit that is set below: a rate of -0.1 is a stop-loss at 10 percent.
  const kept = { id: '7', conf_type: 'loss', mode: 'simple_rate', value: '-0.1', amount: '0.5' };
  const order = positionWith(kept);
  // The faked clock stands still until the request. With an age of 0 the row isn't older than the
  // request and counts as the sent exit. A minute earlier it is older, and the search finds
  // nothing.
  const row = { ...kept, status: 'pending', create_time: Date.now() + age };
  vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(of(order));
  vi.spyOn(OneClickAPI, 'tpslRecords').mockReturnValue(of({ rows: [row], next: undefined }));
  vi.spyOn(OneClickAPI, 'addPartExit').mockReturnValue(throwError(() => ({ isUnknown: true })));
  const ending = setPart(order, { mode: 'sl', by: 'percent', value: '10', quantity: '0.5' }, () => {});
  await vi.advanceTimersByTimeAsync(10_000);
  expect((await ending).end).toBe(end);
});
