import { useState } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { useQuery } from '@/network/query/useQuery';
import { StorageUtils } from '@/network/store/StorageUtils';
import { canPay, cards } from '@/wallet/cardPurchase/cardService';

const storageKey = 'KEY_QUICK_BUY_CARD';

/** The user's cards, and the selected one: the last choice, or the first card that can pay. */
export const useCardChoice = (startId?: string) => {
  const isActive = usePageActive();
  const { data, error, refetch } = useQuery({ ...cards, enabled: isActive });
  const [choice, setChosen] = useState(startId);
  // Another page may have saved a choice since.
  const chosenId = choice ?? StorageUtils.getString(storageKey);
  const usable = data?.filter(canPay);
  const chosen = usable?.find(({ id }) => id === chosenId) ?? usable?.[0];
  return {
    list: data,
    error,
    refetch,
    chosen,
    /** Card id for fee requests; empty for users without a card, who get the general fee. */
    feeOf: data || error ? (chosen?.id ?? '') : undefined,
    choose: (id: string) => {
      setChosen(id);
      StorageUtils.setString(storageKey, id);
    },
  };
};
