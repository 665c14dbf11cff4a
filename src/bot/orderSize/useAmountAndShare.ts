import { useState } from 'react';
import { amountOfShare, type Balance, shareOfAmount } from './amountAndShare';

interface Entry {
  text: string;
  /** What the slider was drawn to. It holds for that price and balance: the text has fewer decimals than the slider. */
  drawn?: { share: number; of: string };
}

/** An amount field and the slider under it, which share one value: `text` goes into the request, `share` to the slider. */
export const useAmountAndShare = (balance: Balance, decimals: number) => {
  const [{ text, drawn }, setEntry] = useState<Entry>({ text: '' });
  const of = `${String(balance.balance)} ${String(balance.cost)}`;
  return {
    text,
    share: drawn?.of === of ? drawn.share : shareOfAmount(text, balance),
    setText: (typed: string) => setEntry({ text: typed }),
    setShare: (share: number) => {
      const amount = amountOfShare(share, balance, decimals);
      setEntry({ text: amount, drawn: amount ? { share, of } : undefined });
    },
  };
};
