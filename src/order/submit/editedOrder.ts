import { ErrorManager } from '@/base/error/ErrorManager';
import { $st } from '@/base/texts/translate';
import type { End } from '@/change/tellEnd';
import { toast } from '@/component/toast/toast';
import { tellOrder } from './tellOrder';

/** What a limit order is changed to. */
export interface EditedOrder {
  price: string;
  /** Of the whole order, with what has been filled. */
  amount: string;
}

/** Tells how the change has ended. Once the old order is gone, users must know that no new one stands in its place. */
export const tellEdited = (end: End) => {
  if (end.end === 'stopped' && end.done) return toast($st('orders_edit_unconfirmed'), 6000);
  if (end.end !== 'refused' || !end.done) return tellOrder($st('orders_edit_done'))(end);
  toast($st('orders_edit_lost', { reason: ErrorManager.localizeError(end.error).message }), 6000);
};
