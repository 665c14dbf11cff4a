import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { defineFollowUp } from '@/change/recovery/followUps';
import { toast } from '@/component/toast/toast';
import { cancelTriggerOrder, findCreatedTrigger, type TriggerRequest } from '@/futures/orders/triggerChanges';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';

interface ReplacedExit {
  /** Creates the new exit. */
  request: TriggerRequest;
  old: Pick<FutureTriggerOrder, 'trigger_id' | 'symbol'>;
}

/** Cancels an exit after a new one has replaced it. Otherwise it would still close the position at the old price. */
export const replacedExitFollowUp = defineFollowUp({
  kind: 'futures.replacedExit',
  find: ({ request }: ReplacedExit, sent) => findCreatedTrigger(request, sent),
  run: async ({ old }, { reply }) => {
    const waiting = await firstValueFrom(queryPendingTriggers(old.symbol));
    const isWaiting = (id: string) => waiting.some(({ trigger_id }) => trigger_id === id);
    // If the user has cancelled the new exit since, the old one must stay.
    if (!isWaiting(reply.trigger_id) || !isWaiting(old.trigger_id)) return true;
    // Only a rejection is reported, by the toast below.
    const { status } = await cancelTriggerOrder(old, () => {});
    if (status === 'rejected') toast($st('exits_old_left'), 6000);
    // `false` runs this step again after a restart.
    return status !== 'unknown';
  },
});
