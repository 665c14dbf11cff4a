import { ErrorManager } from '@/base/error/ErrorManager';
import { $st } from '@/base/texts/translate';
import type { End } from '@/change/tellEnd';
import { tellUntilRead } from '@/component/alert/tellUntilRead';
import { toast } from '@/component/toast/toast';
import { tellOrder } from '@/order/submit/tellOrder';

/** A position can be closed, but not opened again on the other side: users must know. */
export const tellReversed = (end: End) => {
  if (end.end === 'stopped' && end.done) toast($st('reverse_unconfirmed'), 6000);
  else if (end.end === 'refused' && end.done)
    toast($st('reverse_half', { reason: ErrorManager.localizeError(end.error).message }), 6000);
  else if (end.end === 'unknown' && end.done) toast($st('reverse_half_unknown'), 8000);
  // Only the order that closes it has gone out. Once that is seen, the other one is offered.
  else if (end.end === 'unknown') tellUntilRead($st('reverse_maybe_closed'), 'unknown end');
  else tellOrder($st('reverse_done'))(end);
};
