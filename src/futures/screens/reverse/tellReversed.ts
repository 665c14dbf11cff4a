import { ErrorManager } from '@/base/error/ErrorManager';
import { $st } from '@/base/texts/translate';
import type { End } from '@/change/tellEnd';
import { toast } from '@/component/toast/toast';
import { tellOrder } from '@/order/submit/tellOrder';

/** A position can be closed, but not opened again on the other side: users must know. */
export const tellReversed = (end: End) => {
  if (end.end === 'stopped' && end.done) toast($st('reverse_unconfirmed'), 6000);
  else if (end.end === 'refused' && end.done)
    toast($st('reverse_half', { reason: ErrorManager.localizeError(end.error).message }), 6000);
  else if (end.end === 'unknown' && end.done) toast($st('reverse_half_unknown'), 8000);
  else tellOrder($st('reverse_done'))(end);
};
