import { useState } from 'react';
import { amountOfShare, type Balance, shareOfAmount } from './amountAndShare';

interface Field {
  text: string;
  onChange: (text: string) => void;
  decimals: number;
}

/** State of the slider for an amount field: a fraction of the balance. It keeps its position although the amount is rounded. */
export const useAmountAndShare = ({ text, onChange, decimals }: Field, balance: Balance) => {
  // Valid only for the amount, balance and cost per unit in `of`.
  const [sliderPosition, setSliderPosition] = useState<{ share: number; of: string }>();
  const keyOf = (amount: string) => [amount, balance.balance, balance.cost].map(String).join(' ');
  return {
    share: sliderPosition?.of === keyOf(text) ? sliderPosition.share : shareOfAmount(text, balance),
    setShare: (share: number) => {
      const amount = amountOfShare(share, balance, decimals);
      setSliderPosition(amount ? { share, of: keyOf(amount) } : undefined);
      onChange(amount);
    },
  };
};
