import { from, map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { defineFollowUp } from '@/change/recovery/followUps';
import { reportOutcome } from '@/change/reportOutcome';
import { isHistoryOrder, openQuantityOf } from '@/futures/oneClick/figures';
import { fetchOneClickOrder } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { removePartExit } from './setPartExit';

/** Partial exits to cancel after a part of a one-click position was closed: they could close too much of the rest. */
interface PartExits {
  positionId: string;
  exitIds: readonly string[];
  /** Displayed name of the pair. */
  pair: string;
  /** Size of the position before the part was closed, without its sign. */
  openQuantity: string;
}

const remainingIdsIn = (position: OneClickOrder, { exitIds }: PartExits) =>
  isHistoryOrder(position) ? [] : exitIds.filter((id) => position.partExits?.some((exit) => exit.id === id));

/** Resolves to `false` if an outcome is unknown, so that the follow-up runs again after a restart. Each failure is reported. */
const cancelPartExits = async (exits: PartExits, successText?: string): Promise<boolean> => {
  const { positionId, exitIds } = exits;
  const remainingIds = await fetchOneClickOrder(positionId).then(
    (position) => remainingIdsIn(position, exits),
    () => exitIds,
  );
  let isKnown = true;
  for (const id of remainingIds) {
    const { status } = await removePartExit({ hm_order_id: positionId }, id, reportOutcome(successText));
    isKnown &&= status !== 'unknown';
  }
  return isKnown;
};

/**
 * Cancels partial exits once a part of the position is closed. Usually, only `run` is called, after the response to that request. If
 * the response is lost, or the app is closed before, all functions are called in this order.
 */
export const partExitsFollowUp = defineFollowUp({
  kind: 'futures.partExits',
  // With the same size, the part wasn't closed. Another size doesn't prove that it was, as another device may have changed it.
  find: (exits: PartExits) =>
    from(fetchOneClickOrder(exits.positionId)).pipe(
      map((position) =>
        openQuantityOf(position).abs().equals(exits.openQuantity) ? undefined : ('unclear' as const),
      ),
    ),
  // The user may have changed the exits since, so the app doesn't cancel them without asking.
  remaining: async (exits) =>
    remainingIdsIn(await fetchOneClickOrder(exits.positionId), exits).length ? 'askUser' : 'nothing',
  noticeTitle: ({ pair }) => pair,
  // `isDue`: `remaining` has found exits.
  noticeText: (_, { reply, isDue }) =>
    [reply === 'unclear' && $st('change_undecided'), isDue && $st('exits_parts_left')]
      .filter(Boolean)
      .join('\n\n'),
  noticeButton: 'exits_parts_cancel',
  // `isLate`: the user has pressed the button of the notice, and expects a confirmation.
  run: (exits, { isLate }) =>
    cancelPartExits(exits, isLate ? $st('cancel_order_by_single_success') : undefined),
});
