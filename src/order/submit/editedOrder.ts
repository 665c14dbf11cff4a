import { ErrorManager } from '@/base/error/ErrorManager';
import { $st } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { type NamedPair, reportTwoStepOutcome } from './reportTwoStepOutcome';

/** New values of a limit order. */
export interface EditedOrder {
  price: string;
  /** Quantity of the whole order, including the filled part. */
  amount: string;
}

/**
 * Called before an edit cancels the old order.
 * Throws while the pair is under maintenance, as the exchange would reject the new one.
 */
export const requireReplaceable = (pair: Parameters<typeof SymbolMaintainUtils.isMaintain>[0]) => {
  if (SymbolMaintainUtils.isMaintain(pair))
    throw { code: 'MAINTENANCE', message: $st('refused_maintenance') };
};

/** Explains that the old order was cancelled without a new one. `undefined` if the edit succeeded, or nothing was cancelled. */
const missingOrderText = (outcome: ChangeOutcome): string | undefined => {
  if (outcome.status === 'accepted' || outcome.status === 'unknown') return undefined;
  // The first request cancels the old order. `done` is the number of accepted requests.
  const isOldOrderCancelled = outcome.done > 0;
  if (!isOldOrderCancelled) return undefined;
  // The user declined a question about the new order, for example, or left the page.
  if (outcome.status === 'stopped') return $st('orders_edit_unconfirmed');
  return $st('orders_edit_lost', { reason: ErrorManager.localizeError(outcome.error).message });
};

/** Names an edit in messages about it. */
export const editNameOf = ({ baseDisplay, quoteDisplay }: NamedPair): string =>
  `${baseDisplay}/${quoteDisplay} · ${$st('orders_edit_title')}`;

/** Reports the outcome of editing an order, which cancels the old one, identified by `id`, and places a new one. */
export const reportEdited = (id: string, pair: NamedPair) =>
  reportTwoStepOutcome({
    pair,
    noticeId: `order ${id} without its successor`,
    textOf: missingOrderText,
    successTextId: 'orders_edit_done',
  });
