import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { reportOrderOutcome } from './reportOrderOutcome';

export type NamedPair = Pick<ExchangeSymbol, 'baseDisplay' | 'quoteDisplay'>;

interface TwoStepReport {
  pair: NamedPair;
  /** Identifies the notice: a newer one with the same id replaces it. */
  noticeId: string;
  /** Describes what is missing if only the first step was done; undefined if both or none were. */
  textOf: (outcome: ChangeOutcome) => string | undefined;
  /** Success message for both steps. */
  successTextId: PlainMessageId;
}

/**
 * Reports the outcome of a change with two steps, such as an edit that cancels an order and places a new one. If only the first
 * step was done, a notice says so until the user closes it. `finish` does the second step, and adds a button for it to the notice.
 * `onRead` is called when the notice closes.
 */
export const reportTwoStepOutcome =
  ({ pair, noticeId, textOf, successTextId }: TwoStepReport) =>
  (outcome: ChangeOutcome, finish?: () => void, onRead?: () => void) => {
    const content = textOf(outcome);
    const title = `${pair.baseDisplay}/${pair.quoteDisplay}`;
    const next = finish && { text: $st('common_try_again'), open: finish };
    if (content) {
      const notice = showPersistentNotice({ title, content, ...(next && { next }) }, noticeId);
      notice.add(onRead);
    } else reportOrderOutcome($st(successTextId))(outcome);
  };
