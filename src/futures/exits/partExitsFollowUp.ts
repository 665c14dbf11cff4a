import { from, map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { CancelledSince } from '@/change/change';
import { defineFollowUp } from '@/change/recovery/followUps';
import { reportOutcome } from '@/change/reportOutcome';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import { isHistoryOrder, openQuantityOf } from '@/futures/oneClick/figures';
import { fetchOneClickPosition } from '@/futures/oneClick/oneClickChanges';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';
import { removePartExit } from './setOneClickExits';

/** Partial exits to cancel after a part of a one-click position was closed: they could close too much of the rest. */
interface PartExits {
  positionId: string;
  exitIds: readonly string[];
  /** Displayed name of the pair. */
  pair: string;
  /** Size of the position before the part was closed, without its sign. */
  openQuantity: string;
}

const remainingIdsIn = (position: OneClickPosition, { exitIds }: PartExits) =>
  isHistoryOrder(position) ? [] : exitIds.filter((id) => position.partExits?.some((exit) => exit.id === id));

/** Resolves to `false` if an outcome is unknown, so that the follow-up runs again after a restart. Each failure is reported. */
const cancelPartExits = async (exits: PartExits, successText?: string): Promise<boolean> => {
  const { positionId, exitIds } = exits;
  const remainingIds = await fetchOneClickPosition(positionId).then(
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

/** Tells the user that the exits are still set, with a button to cancel them. `reason` comes first. */
const showRemaining = (exits: PartExits, reason?: string) =>
  showPersistentNotice(
    {
      title: exits.pair,
      content: [reason, $st('exits_parts_left')].filter(Boolean).join('\n\n'),
      next: {
        text: $st('exits_parts_cancel'),
        open: () => void cancelPartExits(exits, $st('cancel_order_by_single_success')),
      },
    },
    `partial exits of ${exits.positionId}`,
  );

/** For a lost response: the part may have been closed, and the exits are still set. */
export const reportUnclearClosing = (exits: PartExits) => showRemaining(exits, $st('change_unknown'));

/** Cancels partial exits once a part of the position is closed. */
export const partExitsFollowUp = defineFollowUp({
  kind: 'futures.partExits',
  // `find` searches after a lost response. It never confirms a success, as other devices can change the size, too. `run` is
  // called once the response has confirmed it.
  find: (exits: PartExits) =>
    from(fetchOneClickPosition(exits.positionId)).pipe(
      map((position) => {
        // Nothing is left to cancel. `CancelledSince` drops the follow-up, whatever its value.
        if (!remainingIdsIn(position, exits).length) return new CancelledSince(true);
        // The request hasn't arrived.
        if (openQuantityOf(position).abs().equals(exits.openQuantity)) return undefined;
        // The part may have been closed, or another device has changed the size: `reportUnclear` is called after ten minutes.
        throw new Error('Another device can have changed the size');
      }),
    ),
  run: async (exits, { isLate }) => {
    if (!isLate) return cancelPartExits(exits);
    // The app was closed in between, and the user may have set other exits since.
    if (remainingIdsIn(await fetchOneClickPosition(exits.positionId), exits).length) showRemaining(exits);
    return true;
  },
  reportUnclear: reportUnclearClosing,
});
