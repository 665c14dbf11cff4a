import { useState } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { useQuery } from '@/network/query/useQuery';
import { StorageUtils } from '@/network/store/StorageUtils';
import { canPay, cards } from '@/wallet/cardPurchase/cardService';

const storedAs = 'KEY_QUICK_BUY_CARD';

/** The user's cards, and the one to pay with: the last choice, else the first that is good. */
export const useCardChoice = (startId?: string) => {
  const isActive = usePageActive();
  const { data, error, refetch } = useQuery({ ...cards, enabled: isActive });
  const [choice, setChosen] = useState(startId);
  // Another page may have chosen since.
  const chosenId = choice ?? StorageUtils.getString(storedAs);
  const good = data?.filter(canPay);
  const chosen = good?.find(({ id }) => id === chosenId) ?? good?.[0];
  return {
    list: data,
    error,
    refetch,
    chosen,
    /** The card whose fee is told. Who has none yet is told what any card costs. */
    feeOf: data || error ? (chosen?.id ?? '') : undefined,
    choose: (id: string) => {
      setChosen(id);
      StorageUtils.setString(storedAs, id);
    },
  };
};
