import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { defineFollowUp } from '@/change/recovery/followUps';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import {
  cancelTriggerOrder,
  type CreatedTrigger,
  findCreatedTrigger,
  type TriggerReference,
  type TriggerRequest,
} from '@/futures/orders/triggerChanges';
import { findEndedTrigger, queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { type MissingExit, reportMissingExits } from './reportMissingExits';

// When the user changes an exit (a take-profit or stop-loss), the new one is set first and the old one is cancelled afterwards, so
// that a stop always exists. In between, the price can reach one of them. The other one must then not close as much again.
//
// Exits at the same price are displayed and changed as one. `equal_ids` are the ids of the others.

interface ReplacedExit {
  /** Creates the new exit. */
  request: TriggerRequest;
  old: TriggerReference;
}

/** Whether the price has reached an exit, or another one that is displayed together with it. */
const hasTriggered = async ({ trigger_id, equal_ids = [], symbol }: TriggerReference): Promise<boolean> => {
  const exits = await Promise.all(
    [trigger_id, ...equal_ids].map((id) => firstValueFrom(findEndedTrigger({ trigger_id: id, symbol }))),
  );
  return exits.some((exit) => exit?.origin_order_state === 'TRIGGERED');
};

/**
 * Called if the old exit has triggered. It has closed its part of the position, and the new one would close as much again. Returns
 * false if the new one may still have to be cancelled.
 */
const cancelNewExit = async (
  { request, old }: ReplacedExit,
  { trigger_id }: CreatedTrigger,
): Promise<boolean> => {
  // Exits of the whole position or of an order need no cancellation, as the exchange limits them itself.
  const closesPartOfPosition = request.trigger_position_id !== undefined && request.amount !== undefined;
  if (!closesPartOfPosition) return true;
  const { status } = await cancelTriggerOrder({ trigger_id, symbol: old.symbol }, () => {});
  return status !== 'unknown';
};

/**
 * Cancels the old exit once the new one (`created`) is set. Returns the status of this cancellation, or "triggered" if it came
 * too late, as the price had reached the old exit.
 */
export const cancelOldExit = async (
  replaced: ReplacedExit,
  created: CreatedTrigger,
): Promise<ChangeOutcome['status'] | 'triggered'> => {
  const { status } = await cancelTriggerOrder(replaced.old, () => {});
  if (status !== 'rejected') return status;
  try {
    if (!(await hasTriggered(replaced.old))) return 'rejected';
    return (await cancelNewExit(replaced, created)) ? 'triggered' : 'unknown';
  } catch {
    return 'unknown';
  }
};

/** Whether neither an exit nor any that is displayed together with it is pending. */
const isGone = ({ trigger_id, equal_ids = [], symbol }: TriggerReference): Promise<boolean> =>
  firstValueFrom(queryPendingTriggers(symbol)).then(
    (pending) => !pending.some((exit) => [trigger_id, ...equal_ids].includes(exit.trigger_id)),
    () => false,
  );

/**
 * Reports exits that are not set. An existing one (`old`) stays then, unless the price has reached it or the position was closed
 * in the meantime. `outcomes`: one per exit.
 */
export const reportUnsetExits = async (
  exits: readonly (Omit<MissingExit, 'isChange'> & { old?: TriggerReference })[],
  outcomes: readonly ChangeOutcome[],
  id?: string,
): Promise<void> => {
  const checked = await Promise.all(
    exits.map(async ({ old, ...exit }, i) => {
      const outcome = outcomes[i];
      const hasEnded = outcome?.status === 'rejected' && old !== undefined && (await isGone(old));
      return { exit: { ...exit, isChange: old !== undefined }, outcome, hasEnded };
    }),
  );
  if (checked.some(({ hasEnded }) => hasEnded)) toast($st('orders_gone'), 6000);
  const missing = checked.filter(({ hasEnded }) => !hasEnded);
  reportMissingExits(
    missing.map(({ exit }) => exit),
    missing.flatMap(({ outcome }) => outcome ?? []),
    id,
  );
};

/**
 * Completes a replacement if a response was lost, or the app was closed, before the old exit was cancelled:
 *
 * - The old exit is pending: cancels it, unless the user has cancelled the new one since.
 * - The old exit has triggered: cancels the new one.
 * - The old exit was cancelled: nothing is left to do.
 */
export const replacedExitFollowUp = defineFollowUp({
  kind: 'futures.replacedExit',
  find: ({ request }: ReplacedExit, sent) => findCreatedTrigger(request, sent),
  noticeTitle: ({ old }) => {
    const pair = SymbolDataProvider.getSymbol(old.symbol);
    return pair ? `${pair.baseDisplay}/${pair.quoteDisplay}` : old.symbol;
  },
  remaining: async ({ old }) => {
    const wasCancelled = (await isGone(old)) && !(await hasTriggered(old));
    // `automatic` calls `run` without asking the user.
    return wasCancelled ? 'nothing' : 'automatic';
  },
  noticeText: (_, { isDue }) => $st(isDue ? 'exits_old_left' : 'exits_done'),
  // Returns true if nothing is left to do, and false if this must run again.
  run: async (replaced, { reply: created }) => {
    const { old } = replaced;
    const { symbol } = old;
    const pendingTriggers = await firstValueFrom(queryPendingTriggers(symbol));
    const isPending = (id: string) => pendingTriggers.some(({ trigger_id }) => trigger_id === id);

    const [pendingOldId, ...equalIds] = [old.trigger_id, ...(old.equal_ids ?? [])].filter(isPending);
    if (!pendingOldId) {
      if (await hasTriggered(old)) return cancelNewExit(replaced, created);
      return true;
    }

    // Without the new exit, the old one is the only one left, so it must stay.
    const wasNewCancelled = !isPending(created.trigger_id) && !(await hasTriggered({ ...created, symbol }));
    if (wasNewCancelled) return true;

    const remainingOld = { trigger_id: pendingOldId, symbol, equal_ids: equalIds };
    const { status } = await cancelTriggerOrder(remainingOld, () => {});
    if (status === 'rejected') toast($st('exits_old_left'), 6000);
    return status === 'accepted';
  },
});
