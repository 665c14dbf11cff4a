import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { reportOrderOutcome } from './reportOrderOutcome';

export type NamedPair = Pick<ExchangeSymbol, 'baseDisplay' | 'quoteDisplay'>;

interface TwoStepReport {
  pair: NamedPair;
  /** Identifies the notice: a newer one with the same id replaces it. */
  about: string;
  /** Describes what is missing if only the first step was done; undefined if both or none were. */
  textOf: (outcome: ChangeOutcome) => string | undefined;
  /** Success message for both steps. */
  done: PlainMessageId;
}

/**
 * Reports the outcome of a change with two steps, such as an edit that cancels an order and places a new one. A notice about a
 * missing second step stays until the user has read it, and then calls `onRead`. `finish` does that step.
 */
export const reportTwoStepOutcome =
  ({ pair, about, textOf, done }: TwoStepReport) =>
  (outcome: ChangeOutcome, finish?: () => void, onRead?: () => void) => {
    const content = textOf(outcome);
    const title = `${pair.baseDisplay}/${pair.quoteDisplay}`;
    const next = finish && { text: $st('common_try_again'), open: finish };
    if (content) showPersistentNotice({ title, content, ...(next && { next }) }, about).add(onRead);
    else reportOrderOutcome($st(done))(outcome);
  };
