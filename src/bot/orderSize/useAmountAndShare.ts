import { useState } from 'react';
import { amountOfShare, type Balance, shareOfAmount } from './amountAndShare';

interface Field {
  text: string;
  onChange: (text: string) => void;
  decimals: number;
}

/** The slider under an amount field. It stays where it was drawn, although the text has fewer decimals. */
export const useAmountAndShare = ({ text, onChange, decimals }: Field, balance: Balance) => {
  // Holds for that amount, price and balance only.
  const [drawn, setDrawn] = useState<{ share: number; of: string }>();
  const keyOf = (amount: string) => [amount, balance.balance, balance.cost].map(String).join(' ');
  return {
    share: drawn?.of === keyOf(text) ? drawn.share : shareOfAmount(text, balance),
    setShare: (share: number) => {
      const amount = amountOfShare(share, balance, decimals);
      setDrawn(amount ? { share, of: keyOf(amount) } : undefined);
      onChange(amount);
    },
  };
};
