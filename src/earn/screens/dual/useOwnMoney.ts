import { useHideBalance } from '@/earn/views/useHideBalance';
import type { Numeric } from '@/network/number/SafeDecimal';
import { useDualWords } from './useDualWords';

/** Formats amounts that belong to the user. They are masked if balances are hidden. */
export const useOwnMoney = () => {
  const { num, nameOf } = useDualWords();
  const { isHidden, HIDDEN_TEXT } = useHideBalance();
  return (amount: Numeric | undefined, coin: string, sign?: 'always') => {
    if (amount === undefined || amount === '') return '--';
    return isHidden ? HIDDEN_TEXT : num(amount, { precision: 8, sign, coin: nameOf(coin) });
  };
};
