import { useState } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { useQuery } from '@/network/query/useQuery';
import { StorageUtils } from '@/network/store/StorageUtils';
import { canPay, cards } from '@/wallet/cardPurchase/cardService';

const storageKey = 'KEY_QUICK_BUY_CARD';

/** The user's cards, and the selected one: the last choice, or the first card that can pay. */
export const useCardChoice = (initialId?: string) => {
  const isActive = usePageActive();
  const { data, error, refetch } = useQuery({ ...cards, enabled: isActive });
  const [choice, setChoice] = useState(initialId);
  // Read again at each render, as another page may have saved a new choice.
  const selectedId = choice ?? StorageUtils.getString(storageKey);
  const usableCards = data?.filter(canPay);
  const selectedCard = usableCards?.find(({ id }) => id === selectedId) ?? usableCards?.[0];
  return {
    list: data,
    error,
    refetch,
    selectedCard,
    /** Card id for fee requests. Undefined while loading; empty without a card or after an error, for the general fee. */
    feeCardId: data || error ? (selectedCard?.id ?? '') : undefined,
    choose: (id: string) => {
      setChoice(id);
      StorageUtils.setString(storageKey, id);
    },
  };
};
