/*
 * Drives real actions on a position in a sandbox and checks what the record hook and the record
 * tabs make of them. `openPosition` prepares a sandbox with one market position and returns
 * `read`, which the tests call again before each action so that it starts from the current record.
 * The last test needs no sandbox, as it checks only how `keysOf` numbers equal records.
 */
import { render, renderHook, waitFor, within } from '@testing-library/react';
import type { ReactElement } from 'react';
import { firstValueFrom } from 'rxjs';
import { expect, onTestFinished, test } from 'vitest';
import { PhoneForTests } from '@/component/page/PhoneForTests';
import { closeOneClick } from '@/futures/close/closeOneClick';
import { setOneClickExits } from '@/futures/exits/setOneClickExits';
import { moveOneClickMargin } from '@/futures/margin/oneClickMargin';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { useActiveOrder } from '@/futures/oneClick/orderLists';
import { addToOneClickPosition } from '@/futures/open/oneClick/addToOneClickPosition';
import { openOneClick } from '@/futures/open/oneClick/openOneClick';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { signedIn } from '../../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../../sandbox/startSandbox';
import { keysOf } from './RecordRows';
import { MarginRecords, StepRecords, ExitRecords } from './recordTabs';
import { useOneClickRecord } from './useOneClickRecord';

/** Replaces the notices about outcomes. */
const noop = () => {};
/**
 * The value has no sign. The tab adds it by kind, so a stop-loss of '30' is listed as -30%.
 */
const percentExit = (mode: 'tp' | 'sl', value: string) => ({ mode, by: 'percent' as const, value });

/** Opens a position in a new sandbox. `read` loads its current record. */
const openPosition = async () => {
  const sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  // Registered before the remaining steps, so the sandbox is closed even if one of them throws.
  onTestFinished(() => sandbox.close());
  setDependenciesForTests(sandbox.origin, signedIn);
  const symbol = pairForTests('BTC.PERP/USDT');
  // Has to finish before the opening below, which needs the tiers.
  await queries.fetch(leverageTiersOf(symbol.symbol));
  const money = { investInfo: { invest: '100' }, available: '1000' };
  const outcome = await openOneClick({ symbol, side: 'BUY', leverage: 10, mode: 'Market', ...money }, noop);
  // Puts the whole outcome in the message of a failure, and narrows the type so that `reply` can
  // be used afterwards.
  if (outcome.status !== 'accepted') throw new Error(JSON.stringify(outcome));
  const read = () => firstValueFrom(OneClickAPI.getOrder(outcome.reply));
  return { sandbox, id: outcome.reply.hm_order_id, read };
};

test('the detail page shows the values of the card, and the final values after closing', async () => {
  const { sandbox, id, read } = await openPosition();
  // `true`: the page is active.
  const { result } = renderHook(() => ({
    card: useActiveOrder(id),
    page: useOneClickRecord(id, true).order,
  }));
  await waitFor(() => expect(result.current.card).toBeDefined());
  // `toBe` compares identity: while the position is open, the hook must return the very object of
  // the card, not an equal copy that was loaded separately.
  expect(result.current.page).toBe(result.current.card);
  await addToOneClickPosition(await read(), '50', noop);
  // The 100 invested at the opening plus the 50 added.
  await waitFor(() => expect(result.current.card?.quote_invest).toBe('150'));
  expect(result.current.page).toBe(result.current.card);

  await closeOneClick(await read(), noop);
  // The status of all ended positions is "canceled".
  await waitFor(() => expect(result.current.page).toMatchObject({ status: 'canceled', is_settling: true }));
  // The position has left the active list, so the page now lives on its own query.
  expect(result.current.card).toBeUndefined();
  // Long enough for the exchange to settle the position.
  await sandbox.simulate('clock', { shift: 3000 });
  await waitFor(() => expect(result.current.page?.is_settling).toBe(false));
});

test('lists trades, margin transfers and exits, latest first', async () => {
  const { read } = await openPosition();
  await moveOneClickMargin(await read(), 'in', '20', noop);
  await moveOneClickMargin(await read(), 'out', '5', noop);
  await setOneClickExits(await read(), [percentExit('tp', '50'), percentExit('sl', '30')], noop);
  await closeOneClick(await read(), noop);
  const order = await read();
  // Renders one tab alone and waits for `first`, because the rows arrive after the first render.
  // Unmounting ends the tab before the next one is rendered.
  const textsOf = async (tab: ReactElement, first: string) => {
    const { container, unmount } = render(<PhoneForTests>{tab}</PhoneForTests>);
    await within(container).findByText(first);
    const text = container.textContent;
    unmount();
    return text;
  };
  // The text of the container is one string in display order, so `.*` between two names proves
  // which row comes first.
  expect(await textsOf(<StepRecords order={order} />, 'Closed')).toMatch(/Closed.*Opened/);
  // The 5 taken out last is above the 20 added before it.
  expect(await textsOf(<MarginRecords order={order} />, 'Taken out')).toMatch(/-5\.00 USDT.*\+20\.00 USDT/);
  const exits = await textsOf(<ExitRecords order={order} />, 'Stop-loss');
  expect(exits).toMatch(/Stop-loss.*-30%.*Take-profit.*\+50%/);
});

test('a record keeps its key when newer records or a further page load', () => {
  // Time and type of each record, which can be equal for several.
  const recordIds = ['5/fee', '5/fee', '4/fee'];
  // Counting starts at the oldest record, which gives '5/fee/1', '5/fee/0', '4/fee/0'.
  const keys = keysOf(recordIds);
  expect(new Set(keys).size).toBe(recordIds.length);
  // The additional '5/fee' is newer than its equals and becomes '5/fee/2', so the last three keys
  // stay as they were.
  expect(keysOf(['6/fee', '5/fee', ...recordIds]).slice(-3)).toEqual(keys);
  expect(keysOf([...recordIds, '3/fee', '2/fee']).slice(0, 3)).toEqual(keys);
});
