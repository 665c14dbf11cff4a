/*
 * Checks what is left to do for the exits of parts after the app was closed around a partial close
 * of a one-click position. A shared helper opens a position with one such exit, and returns it
 * with the data that the follow-up needs. One test loses the response to the close, restarts, and
 * cancels the exit through the notice. The other cancels the exit beforehand, and expects that no
 * work remains.
 */
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { createFollowUp } from '@/change/recovery/followUps';
import { closeOneClickPart } from '@/futures/close/closeOneClick';
import { partExitsFollowUp } from '@/futures/exits/partExitsFollowUp';
import { removePartExit, setPartExit } from '@/futures/exits/setPartExit';
import { openQuantityOf } from '@/futures/oneClick/figures';
import { fetchOneClickOrder } from '@/futures/oneClick/oneClickChanges';
import { openOneClick } from '@/futures/open/oneClick/openOneClick';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { queries } from '@/network/query/queries';
import { remainingOf, restartsForTests, watchNotices } from './restartsForTests';

// The user confirms each alert.
vi.mock('@/component/alert/AlertOb', () => ({ AlertOb: vi.fn(() => of(true)) }));

const { loseNextResponse, restartApp } = restartsForTests();
const symbol = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5 });

const openOneClickWithPartExit = async () => {
  // The result is dropped: the call only matters for what it leaves in `queries`, so it comes
  // before the opening.
  await queries.fetch(leverageTiersOf(symbol.symbol));
  const terms = { symbol, side: 'BUY', leverage: 10, mode: 'Market' } as const;
  const outcome = await openOneClick(
    { ...terms, investInfo: { invest: '100' }, available: '1000' },
    () => {},
  );
  if (outcome.status !== 'accepted') throw new Error('There is no position');
  const { hm_order_id: id } = outcome.reply;
  const exit = { mode: 'sl', by: 'percent', value: '20', quantity: '0.005' } as const;
  await setPartExit(await fetchOneClickOrder(id), exit, () => {});
  // Fetched again, because the order read for `setPartExit` doesn't contain the new exit or its id
  // yet.
  const position = await fetchOneClickOrder(id);
  /** Data of the follow-up that cancels the exit. */
  const exitsToCancel = {
    positionId: id,
    exitIds: (position.partExits ?? []).flatMap((part) => part.id ?? []),
    pair: 'BTC/USDT',
    openQuantity: openQuantityOf(position).abs().toFixed(),
  };
  return { position, exitsToCancel };
};

// The exit would close 0.005 BTC. After the user has closed a part of the position, that could be too much of the rest.
test('offers after a restart to cancel the exits of parts, if the response to a partial close was lost', async () => {
  const { position, exitsToCancel } = await openOneClickWithPartExit();
  const { pressNoticeButton } = watchNotices();
  // Must be set up before the close, as it affects the next response of this position's path only.
  await loseNextResponse(`/tradingBotApiHost/futures_lite/${exitsToCancel.positionId}/liquidate`);
  const followUp = createFollowUp(partExitsFollowUp, exitsToCancel);
  await closeOneClickPart(position, '0.005', () => {}, { followUp });
  restartApp();
  const partExits = async () => (await fetchOneClickOrder(exitsToCancel.positionId)).partExits;
  // The restart alone mustn't cancel the exit: until the button is pressed, it is still there.
  expect(await partExits()).toHaveLength(1);
  // The notice has a button to cancel them.
  await pressNoticeButton();
  await vi.waitFor(async () => expect(await partExits()).toEqual([]));
});

test('has nothing left to do after a restart, if the exits of parts were cancelled', async () => {
  const { position, exitsToCancel } = await openOneClickWithPartExit();
  // The ids come from the snapshot taken before the removal, so the follow-up below gets ids of
  // exits that are gone.
  for (const id of exitsToCancel.exitIds) await removePartExit(position, id, () => {});
  // "unclear": the position has changed, but not necessarily by this app's request.
  const remaining = await remainingOf(partExitsFollowUp, exitsToCancel, { reply: 'unclear' });
  expect(remaining).toBe('nothing');
});
