import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { End } from '@/change/tellEnd';
import { tellUntilRead } from '@/component/alert/tellUntilRead';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { tellOrder } from './tellOrder';

export type NamedPair = Pick<ExchangeSymbol, 'baseDisplay' | 'quoteDisplay'>;

interface Half {
  pair: NamedPair;
  /** A newer message about the same takes the place of an older one. */
  about: string;
  /** What users must know where a part of it can't be undone; nothing where all or none of it was done. */
  textOf: (end: End) => string | undefined;
  done: PlainMessageId;
}

/** Tells how something has ended that takes two steps: half of it stays told until it is read. */
export const tellHalfDone =
  ({ pair, about, textOf, done }: Half) =>
  (end: End) => {
    const content = textOf(end);
    const title = `${pair.baseDisplay}/${pair.quoteDisplay}`;
    if (content) tellUntilRead({ title, content }, about);
    else tellOrder($st(done))(end);
  };
