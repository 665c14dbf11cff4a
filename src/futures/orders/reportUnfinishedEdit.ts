import type { FollowUp } from '@/change/recovery/followUps';
import { dropFollowUps } from '@/change/recovery/runFollowUp';
import type { ChangeOutcome } from '@/change/reportOutcome';
import type { reportEdited } from '@/order/submit/editedOrder';

/** An edit that cancels the old order, and has not placed the new one yet. */
export interface UnfinishedEdit {
  /** Asks the user whether to place the new order. */
  placeNewOrder: () => void;
  /** Does the same after a lost response or a restart of the app. Stored with the cancellation. */
  newOrderFollowUp: FollowUp;
}

/**
 * Reports why an edit has failed. If the old order is cancelled, the message has a button that places the new one. `edit` is
 * undefined if the cancellation was not sent.
 */
export const reportUnfinishedEdit = (
  report: ReturnType<typeof reportEdited>,
  outcome: ChangeOutcome & { done: number },
  edit?: UnfinishedEdit,
) => {
  // `done` counts accepted requests, and the first one cancels the old order.
  const isOldOrderCancelled = outcome.status !== 'unknown' && outcome.done > 0;
  report(outcome, isOldOrderCancelled ? edit?.placeNewOrder : undefined, () => {
    // The user has closed the message. The follow-up would offer the same again.
    if (edit) void dropFollowUps(edit.newOrderFollowUp);
  });
};
