import { ErrorManager } from '@/base/error/ErrorManager';
import { $st } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { type NamedPair, tellHalfDone } from './tellHalfDone';

/** What a limit order is changed to. */
export interface EditedOrder {
  price: string;
  /** Of the whole order, with what has been filled. */
  amount: string;
}

/** What users must know once the old order is gone: whether a new one stands in its place. */
const textOfLost = (end: ChangeOutcome): string | undefined => {
  if (end.end === 'accepted' || !end.done) return undefined;
  if (end.end === 'unknown') return $st('orders_edit_unknown');
  if (end.end === 'stopped') return $st('orders_edit_unconfirmed');
  return $st('orders_edit_lost', { reason: ErrorManager.localizeError(end.error).message });
};

/** Tells how the change of an order has ended, whose place a new one takes. `id` is that of the old one. */
export const tellEdited = (id: string, pair: NamedPair) =>
  tellHalfDone({
    pair,
    about: `order ${id} without its successor`,
    textOf: textOfLost,
    done: 'orders_edit_done',
  });
