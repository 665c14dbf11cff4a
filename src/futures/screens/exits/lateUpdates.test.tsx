/*
 * Tests what happens when a position or the signed-in user changes while an exit is being set. The
 * account stream is silent here, so an open sheet learns of a change only when it loads the
 * position itself, on pressing "Set". The tests of sheets share a sequence: open the sheet, type,
 * change the position as another device would, then press "Set". That first press must send
 * nothing and show the new state; where a test goes on, the second press sends.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom, NEVER, Subject } from 'rxjs';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { toCustomAsset } from '@/futures/account/parseAccount';
import { closeOneClick } from '@/futures/close/closeOneClick';
import { setOneClickExits } from '@/futures/exits/setOneClickExits';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { fetchOneClickOrder } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { useActiveOrderList } from '@/futures/oneClick/orderLists';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { openOneClick } from '@/futures/open/oneClick/openOneClick';
import { createTriggerOrder } from '@/futures/orders/triggerChanges';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { queryFutures } from '@/futures/requests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { queries } from '@/network/query/queries';
import { notifyUserChange } from '@/network/user/userChange';
import { openExitSheet } from './openExits';
import { openExitsOfPosition, openPartExits } from './openOneClickExits';

/** The updates of other devices' changes are late: the sheets receive them only if they load them themselves. */
vi.mock('@/account/stream/accountStream', () => ({
  accountStream$: NEVER,
  missedUpdates$: NEVER,
  // The stream counts as connected although `NEVER` neither emits nor completes, so nothing tells
  // the app that it is missing updates.
  isStreamConnected: () => true,
}));

shareExchangeForTests();
const pair = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5 });
const { symbol } = pair;
afterEach(() => act(discardSheets));

/**
 * Types a price into the stop-loss field. `type` appends to what a field contains, so the field
 * has to be empty.
 */
const typeStop = async (price: string) => {
  // The first field belongs to the take-profit.
  const [, stop] = await screen.findAllByRole('textbox', { name: 'Close at' });
  // Fails here with a clear reason instead of later, when the typed price is missing.
  if (!stop) throw new Error('There is no field');
  await userEvent.type(stop, price);
};
const set = async () => {
  const button = screen.getByRole('button', { name: 'Set' });
  // A click on a disabled button has no effect, and the test would go on as if the form had been
  // sent.
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  await userEvent.click(button);
};

test('shows the stop-loss that another device has just set, instead of adding a second one', async () => {
  const order = { symbol, side: 'BUY', position_side: 'BOTH', type: 'MARKET_QTY', amount: '0.02' };
  await firstValueFrom(postCustomOrder(order));
  // Finds the new position in the account, because the test needs its id and average price.
  const { positions } = toCustomAsset(await firstValueFrom(queryFutures('/account')));
  const position = positions.find((one) => one.symbol === symbol);
  if (!position) throw new Error('There is no position');
  render(<SheetsForTests />);
  act(() => openExitSheet(position));
  // A part of the opening price as a whole number: at 68000, `at(0.97)` is "65960" and `at(0.98)`
  // is "66640". Both are below the opening price, as the stop-loss of a long position should be.
  const at = (part: number) => (Number(position.avgPrice) * part).toFixed(0);
  // Typed before the other device acts, so the form is based on a position without a stop-loss.
  await typeStop(at(0.97));

  // Another device sets a stop-loss. The last argument of such requests is their id.
  const stop = { type: 'CLOSE', side: 'SELL', position_side: 'LONG', trigger_type: 'LESS_EQUAL' } as const;
  const trigger = { trigger_price_type: 'LASTPRICE', trigger_price: at(0.98) } as const;
  const target = { symbol, trigger_position_id: position.position_id };
  await firstValueFrom(createTriggerOrder({ ...stop, ...trigger, ...target }, 'another stop'));
  // Asks the server, because the sheet could show something that isn't stored.
  const stops = async () =>
    (await firstValueFrom(queryPendingTriggers(symbol))).map(({ trigger_price }) => trigger_price);
  await set();
  await screen.findByRole('button', { name: /^Change, Stop-loss/ });
  // The typed stop-loss at 0.97 must not have been sent, or the position would have two without
  // the user knowing.
  expect(await stops()).toEqual([at(0.98)]);

  // The user has seen it now, and can add the typed one.
  await set();
  // The comparison includes the order: the typed stop-loss comes first, though it was added last.
  await waitFor(async () => expect(await stops()).toEqual([at(0.97), at(0.98)]));
});

/** Opens a one-click position that is closed after the test. */
const openLong = async () => {
  await queries.fetch(leverageTiersOf(symbol));
  const opened = await openOneClick(
    {
      symbol: pair,
      side: 'BUY',
      leverage: 10,
      investInfo: { invest: '100' },
      available: '1000',
      mode: 'Market',
    },
    // Replaces the notice about the outcome, as in the calls below.
    () => {},
  );
  // Puts the whole outcome into the message, so a failed opening shows its reason.
  if (opened.status !== 'accepted') throw new Error(JSON.stringify(opened));
  const position = await fetchOneClickOrder(opened.reply.hm_order_id);
  // Registered as soon as the position is known, so it is closed even if the test fails later.
  onTestFinished(async () => void (await closeOneClick(position, () => {})));
  return position;
};

test('shows the size to which another device has reduced a position, instead of a stop-loss for more', async () => {
  const position = await openLong();
  const { hm_order_id: id } = position;
  render(<SheetsForTests />);
  act(() => openPartExits(position));
  // Queries the fields at each call, since the sheet can replace them when it shows the new size.
  const amounts = () => screen.findAllByRole<HTMLInputElement>('textbox', { name: 'Amount to close' });
  await typeStop((Number(position.active_position_avg_price) * 0.97).toFixed(0));
  // The first field belongs to the take-profit.
  expect((await amounts())[1]?.value).toBe(position.position_qty);

  // Calls the API directly, so the open sheet isn't told about the reduction.
  await firstValueFrom(OneClickAPI.reduce(id, { quantity: '0.01' }, 'a reduction'));
  const { position_qty: remaining } = await fetchOneClickOrder(id);
  // The form still has the old amount, which is 0.01 more than what is left.
  await set();
  await waitFor(async () => expect((await amounts())[1]?.value).toBe(remaining));
  // The stop-loss for the old amount was not sent. A position without partial exits may have no
  // list at all, which counts as empty.
  expect((await fetchOneClickOrder(id)).partExits ?? []).toEqual([]);
});

test('accepts a changed stop-loss once the sheet shows what another device has set', async () => {
  const position = await openLong();
  const { hm_order_id: id } = position;
  // `exits` contains the take-profit, then the stop-loss.
  const storedStop = async () => (await fetchOneClickOrder(id)).exits?.[1].value;
  // Stores a stop-loss past the open sheet. The id contains the value, so requests for different
  // values have different ids.
  const setElsewhere = (value: string) =>
    firstValueFrom(
      OneClickAPI.editTPSL({ orderId: id, tpsl: [{ mode: 'sl', by: 'percent', value }] }, `stop at ${value}`),
    );
  render(<SheetsForTests />);
  act(() => openExitsOfPosition(position));
  // Selects an option of the stop-loss, which is the last one with that name.
  const choose = async (name: string) => {
    // The take-profit has the same options, above those of the stop-loss.
    const ofStop = (await screen.findAllByRole('radio', { name })).at(-1);
    await userEvent.click(ofStop ?? document.body);
  };
  await choose('20%');
  await setElsewhere('15');
  await set();
  // The sheet opens again, with nothing to send.
  await waitFor(() => expect(screen.getByRole('button', { name: 'Set' })).toHaveProperty('disabled', true));
  // The other device's 15% is still stored, so the 20% from the outdated form was not sent.
  expect(await storedStop()).toBe('15');

  // The sheet now starts from 15%, so 20% is a change that can be sent.
  await choose('20%');
  await set();
  await waitFor(async () => expect(await storedStop()).toBe('20'));
});

// The response of an interrupted change must not add the last user's position to the next user's
// list.
test('does not list a position of the last user if its response arrives after another one has signed in', async () => {
  const position = await openLong();
  const { result } = renderHook(() => useActiveOrderList());
  await waitFor(() => expect(result.current?.length).toBeGreaterThan(0));
  // Setting a stop-loss loads the position first. This response arrives late.
  const response = new Subject<OneClickOrder>();
  // Lets the test decide when the response arrives.
  const load = vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(response);
  // Not awaited yet, because it can't finish before `response` emits.
  const settingStop = setOneClickExits(position, [{ mode: 'sl', by: 'percent', value: '20' }], () => {});
  // Being observed means that the request has begun. A change of user before that would test
  // another case.
  await waitFor(() => expect(response.observed).toBe(true));
  // Later requests are real again, while the one that has begun still waits for `response`.
  load.mockRestore();

  // Another user signs in, whose list loads.
  act(notifyUserChange);
  await waitFor(() => expect(result.current?.length).toBeGreaterThan(0));
  // The list would only add a position that is newer than its own, hence `Infinity`.
  act(() => response.next({ ...position, hm_order_id: 'of the last user', create_time: Infinity }));
  expect(result.current?.map(({ hm_order_id }) => hm_order_id)).not.toContain('of the last user');
  // The change ends as "stopped" instead of setting a stop-loss after the user has changed.
  expect(await settingStop).toMatchObject({ status: 'stopped' });
});
