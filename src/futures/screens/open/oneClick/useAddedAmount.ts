import { useState } from 'react';
import { useUnanswered } from '@/change/recovery/unanswered';
import { shareOfAmount } from '@/component/choice/shareOfAmount';
import { oneClickLockKey } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { useOneClickBalance } from '@/futures/oneClick/useOneClickBalance';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** The amount that the user adds to a one-click position: typed, or selected as a share of the balance. */
export const useAddedAmount = ({ hm_order_id, quote }: Pick<OneClickOrder, 'hm_order_id' | 'quote'>) => {
  const decimals = getFuturesCoinPrecision(quote);
  const [amount, setAmount] = useState('');
  /** Stays the same when the balance changes. 0 if the amount was typed. */
  const [selectedShare, setSelectedShare] = useState(0);
  const available = useOneClickBalance(quote);
  const amountOfShare = (share: number) =>
    new SafeDecimal(available ?? 0).times(share).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN);
  const isUnanswered = useUnanswered(oneClickLockKey(hm_order_id), amount);
  const exceedsBalance = () => {
    // The unanswered request may have succeeded, and used the money that is missing now.
    if (available === undefined || isUnanswered) return false;
    return new SafeDecimal(available).lessThan(amount);
  };
  const isTooMuch = exceedsBalance();
  return {
    amount,
    decimals,
    /** Undefined while loading. */
    available,
    share: selectedShare || shareOfAmount(amount, available ?? 0, amountOfShare),
    typeAmount: (text: string) => {
      setAmount(text);
      setSelectedShare(0);
    },
    selectShare: (share: number) => {
      const selectedAmount = amountOfShare(share);
      setAmount(selectedAmount.isZero() ? '' : selectedAmount.toFixed());
      setSelectedShare(share);
    },
    /**
     * The user has sent this amount before, but the response was lost. Submitting it again is allowed: the app then searches for
     * the earlier request before it sends a new one.
     */
    isUnanswered,
    isTooMuch,
    isValidAmount: Number(amount) > 0 && !isTooMuch,
  };
};
