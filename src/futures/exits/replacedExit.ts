import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { defineFollowUp } from '@/change/recovery/followUps';
import { toast } from '@/component/toast/toast';
import {
  cancelTriggerOrder,
  findCreatedTrigger,
  type TriggerReference,
  type TriggerRequest,
} from '@/futures/orders/triggerChanges';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';

interface ReplacedExit {
  /** Creates the new exit. */
  request: TriggerRequest;
  old: TriggerReference;
}

/** Cancels an exit after a new one has replaced it. Otherwise it would still close the position at the old price. */
export const replacedExitFollowUp = defineFollowUp({
  kind: 'futures.replacedExit',
  find: ({ request }: ReplacedExit, sent) => findCreatedTrigger(request, sent),
  run: async ({ old }, { reply }) => {
    const waiting = await firstValueFrom(queryPendingTriggers(old.symbol));
    const isWaiting = (id: string) => waiting.some(({ trigger_id }) => trigger_id === id);
    const [first, ...others] = [old.trigger_id, ...(old.equal_ids ?? [])].filter(isWaiting);
    // If the user has cancelled the new exit since, the old one must stay.
    if (!isWaiting(reply.trigger_id) || !first) return true;
    // Only a rejection is reported, by the toast below.
    const remaining = { trigger_id: first, symbol: old.symbol, equal_ids: others };
    const { status } = await cancelTriggerOrder(remaining, () => {});
    if (status === 'rejected') toast($st('exits_old_left'), 6000);
    // `false` runs this step again after a restart.
    return status !== 'unknown';
  },
});
