/*
 * Checks when a change to the exits of a one-click position is sent, when it is rejected, and what
 * happens after a lost response. It covers both the pair of exits for the whole position and the
 * partial ones. A test usually passes one position as the displayed one and lets `getOrder` return
 * the same or a different one as the latest, and the difference between them decides whether the
 * change is outdated. Spies on the sending methods show what has left the app. The clock is faked,
 * so the change has to be started, the time advanced, and the outcome awaited, in this order.
 */
import { of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { OutdatedError } from '@/change/checks';
import { forgetPendingChanges } from '@/change/recovery/lostResponsesForTests';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { transferOrderAPIToUI } from '@/futures/oneClick/OneClickOrder';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { type Exit, type Exits, noExits } from './exit';
import { setOneClickExits } from './setOneClickExits';
import { setPartExit } from './setPartExit';

beforeEach(() => {
  // Allows the tests to skip the searches after a lost response.
  vi.useFakeTimers();
  setDependenciesForTests('http://localhost');
  // All positions below have the id 1 and the tests use similar exits, so a change left unanswered
  // by one test could be taken up by the next.
  forgetPendingChanges();
});
afterEach(() => void vi.useRealTimers());

/**
 * An open long position of 1 BTC.PERP. The arguments are exits in the server's format, which the
 * tests read back as partial exits; without arguments the record has none.
 */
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
// The columns: exits that the form has displayed, exits that the user sets, and the request. An empty value means "not set".
test.each<[string, Exits | undefined, Exit[], Exit[] | 'nothing']>([
  ['keeps the displayed stop-loss', [{ ...profit, value: '' }, stop], [profit], [profit, stop]],
  ['is rejected while the stop-loss is unknown', undefined, [profit], 'nothing'],
  ['is sent if both exits are set', undefined, [profit, stop], [profit, stop]],
])('without exits in the server record, a new take-profit %s', async (_, shown, chosen, sent) => {
  const order = positionWith();
  vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(of(order));
  // Spies can outlive a row of the table, so the reset keeps earlier requests out of the
  // comparison below.
  const edit = vi.spyOn(OneClickAPI, 'editTPSL').mockReset().mockReturnValue(of({}));
  // The empty callback replaces the message about the outcome.
  const ending = setOneClickExits({ ...order, exits: shown }, chosen, () => {});
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await ending).toMatchObject(
    sent === 'nothing' ? { status: 'rejected', error: { code: 'FIGURE_UNKNOWN' } } : { status: 'accepted' },
  );
  // The request carries both modes, take-profit first, even if the user sets only one.
  expect(edit.mock.calls.map(([{ tpsl }]) => tpsl)).toEqual(sent === 'nothing' ? [] : [sent]);
});

test('sets the stop-loss of a waiting order whose price follows the order book', async () => {
  const order = { ...positionWith(), exits: noExits, is_waiting_limit: true, price: '40000' };
  // The price differs from the displayed 40000, but only the two exits are compared, so this must
  // not count as outdated. The take-profit is known to be unset and is sent along as an empty
  // exit.
  vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(of({ ...order, price: '40100' }));
  vi.spyOn(OneClickAPI, 'editTPSL').mockReset().mockReturnValue(of({}));
  const ending = setOneClickExits(order, [stop], () => {});
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await ending).toMatchObject({ status: 'accepted' });
});

test('sends no take-profit if another device has set a stop-loss, even in an unknown unit', async () => {
  const order = {
    ...positionWith(),
    exits: [
      { ...profit, value: '' },
      { ...stop, value: '' },
    ] satisfies Exits,
  };
  // The value is empty here and in the displayed stop-loss, so comparing values alone would miss
  // the difference. The request would then contain the empty stop-loss and remove the one from the
  // other device.
  const unclear: Exit = { mode: 'sl', by: 'price', value: '', isUnclear: true };
  vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(of({ ...order, exits: [order.exits[0], unclear] }));
  const edit = vi.spyOn(OneClickAPI, 'editTPSL').mockReset();
  const ending = setOneClickExits(order, [profit], () => {});
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await ending).toMatchObject({ status: 'rejected', error: expect.any(OutdatedError) });
  expect(edit).not.toHaveBeenCalled();
});

test.each([
  ['a new partial exit', {}, []],
  [
    'a changed partial exit',
    { id: '7' },
    [{ id: '7', conf_type: 'loss', mode: 'simple_rate', value: '-0.1' }],
  ],
])('rejects %s for more than is still open', async (_, existing, stored) => {
  const order = positionWith(...stored);
  // The latest position equals the displayed one, so nothing has changed since the form opened.
  // The rejection has to come from the separate check that the position was already too small: 1
  // is less than 1.1, but not less than 1.
  vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(of(order));
  // Both methods are watched, because the id decides which one is used: without an id an exit is
  // added, with one it is edited.
  const requests = [vi.spyOn(OneClickAPI, 'addPartExit'), vi.spyOn(OneClickAPI, 'editPartExit')];
  for (const request of requests) request.mockReset().mockReturnValue(of({}));
  const set = async (quantity: string) => {
    const ending = setPartExit(order, { ...stop, ...existing, quantity }, () => {});
    await vi.advanceTimersByTimeAsync(10_000);
    return ending;
  };
  // The position has a quantity of 1.
  expect(await set('1.1')).toMatchObject({ status: 'rejected', error: expect.any(OutdatedError) });
  expect(requests.flatMap(({ mock }) => mock.calls)).toEqual([]);
  expect(await set('1')).toMatchObject({ status: 'accepted' });
});

test('sends no partial exit for an amount that is rounded to 0, as it would close everything', async () => {
  // A coin-margined short of 100 dollars with an inverted price: 1 ÷ 0.00002 = 50000 dollars per
  // BTC. The amount below is therefore worth 0.000001 × 50000 = 0.05 dollars. The position is
  // large enough for it, so its size can't be the reason for the rejection.
  const order = transferOrderAPIToUI({
    hm_order_id: '1',
    status: 'open',
    base: 'USDT.PERP',
    quote: 'BTC',
    active_position_avg_price: '0.00002',
    hm_order_data: { portfolio: [{ base: 'USDT.PERP', side: 'SELL', qty_long: '0', qty_short: '-100' }] },
    tp_sl_params_v3: {},
  });
  vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(of(order));
  const add = vi.spyOn(OneClickAPI, 'addPartExit').mockReset().mockReturnValue(of({}));
  // In BTC: less than half a dollar.
  const ending = setPartExit(order, { ...stop, quantity: '0.000001' }, () => {});
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await ending).toMatchObject({ status: 'rejected' });
  expect(add).not.toHaveBeenCalled();
});

test('rejects to change a partial exit that is gone, as it may have closed its part', async () => {
  const order = positionWith({ id: '7', conf_type: 'loss', mode: 'simple_rate', value: '-0.1' });
  // The latest position no longer has the exit 7 that the form displayed. Adding it anew instead
  // of rejecting the change could close the same quantity twice.
  vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(of(positionWith()));
  const ending = setPartExit(order, { ...stop, id: '7', value: '20', quantity: '0.5' }, () => {});
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await ending).toMatchObject({ status: 'rejected', done: 0, error: expect.any(OutdatedError) });
});

test('repeats an unanswered partial exit with the same id, even after another one was set', async () => {
  const order = positionWith();
  vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(of(order));
  vi.spyOn(OneClickAPI, 'tpslRecords').mockReturnValue(of({ rows: [], next: undefined }));
  const add = vi.spyOn(OneClickAPI, 'addPartExit').mockReturnValue(of({}));
  // Applies to the first call only, later ones succeed. With no partial exit and no records to
  // find, the first change stays unknown.
  add.mockReturnValueOnce(throwError(() => ({ isUnknown: true })));
  const statuses: string[] = [];
  for (const value of ['10', '20', '10']) {
    const ending = setPartExit(order, { mode: 'sl', by: 'percent', value, quantity: '0.5' }, () => {});
    // Longer than all searches after a lost response.
    await vi.advanceTimersByTimeAsync(10_000);
    statuses.push((await ending).status);
  }
  expect(statuses).toEqual(['unknown', 'accepted', 'accepted']);
  const [lostId, otherId, repeatedId] = add.mock.calls.map(([, , requestId]) => requestId);
  // A new id would make the repeated exit look like a separate one, although the first request may
  // have arrived.
  expect(repeatedId).toBe(lostId);
  expect(otherId).not.toBe(lostId);
});

test.each([
  ['does not mistake an older equal exit for the one that was sent', -minute, 'unknown'],
  ['finds the exit that was sent', 0, 'accepted'],
])('after a lost response to a partial exit: %s', async (_, age, expectedStatus) => {
  // A stop-loss at -10 %, in the server's format.
  const exit = { id: '7', conf_type: 'loss', mode: 'simple_rate', value: '-0.1', amount: '0.5' };
  const order = positionWith(exit);
  // The search compares this time with that of the request. A row from a minute before marks the
  // equal exit in `order` as older, so it proves nothing and the outcome stays unknown. With an
  // age of 0 it isn't older, and the exit counts as the one that was sent.
  const row = { ...exit, status: 'pending', create_time: Date.now() + age };
  vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(of(order));
  vi.spyOn(OneClickAPI, 'tpslRecords').mockReturnValue(of({ rows: [row], next: undefined }));
  // The request itself never succeeds here, so only the search can lead to an accepted outcome.
  vi.spyOn(OneClickAPI, 'addPartExit').mockReturnValue(throwError(() => ({ isUnknown: true })));
  const ending = setPartExit(order, { mode: 'sl', by: 'percent', value: '10', quantity: '0.5' }, () => {});
  await vi.advanceTimersByTimeAsync(10_000);
  expect((await ending).status).toBe(expectedStatus);
});
