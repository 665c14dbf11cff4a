import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { reportOrderOutcome } from './reportOrderOutcome';

export type NamedPair = Pick<ExchangeSymbol, 'baseDisplay' | 'quoteDisplay'>;

interface Half {
  pair: NamedPair;
  /** A newer message about the same takes the place of an older one. */
  about: string;
  /** What users must know where a part of it can't be undone; nothing where all or none of it was done. */
  textOf: (end: ChangeOutcome) => string | undefined;
  done: PlainMessageId;
}

/** Tells how something has ended that takes two steps: half of it stays told until it is read. */
export const tellHalfDone =
  ({ pair, about, textOf, done }: Half) =>
  (end: ChangeOutcome) => {
    const content = textOf(end);
    const title = `${pair.baseDisplay}/${pair.quoteDisplay}`;
    if (content) showPersistentNotice({ title, content }, about);
    else reportOrderOutcome($st(done))(end);
  };
