import { useHideBalance } from '@/earn/views/useHideBalance';
import type { Numeric } from '@/network/number/SafeDecimal';
import { useDualTexts } from './useDualTexts';

/** Formats amounts that belong to the user. They are masked if balances are hidden. */
export const useUserAmountText = () => {
  const { num, nameOf } = useDualTexts();
  const { isHidden, HIDDEN_TEXT } = useHideBalance();
  return (amount: Numeric | undefined, coin: string, sign?: 'always') => {
    if (amount === undefined || amount === '') return '--';
    return isHidden ? HIDDEN_TEXT : num(amount, { precision: 8, sign, coin: nameOf(coin) });
  };
};
