import { useState } from 'react';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { currentValueOf } from '@/network/store/currentValueOf';
import { LocalStorage } from '@/network/store/LocalStorage';

export const LOCAL_STORAGE_KEY_CARD_TAB = 'LOCAL_STORAGE_KEY_CARD_TAB';

/** The page of cards that a user has looked at last. Each has their own, also after somebody else has used the phone. */
export default function useInitialCardTab() {
  const key = `${LOCAL_STORAGE_KEY_CARD_TAB}${useAccountInfoUserId() ?? ''}`;
  const [chosen, setChosen] = useState<{ key: string; tab: string }>();
  const updateInitialTab = (tab: string) => {
    setChosen({ key, tab });
    LocalStorage.set(key, tab);
  };
  const initialTab = chosen?.key === key ? chosen.tab : currentValueOf(LocalStorage.get(key));
  return { initialTab, updateInitialTab };
}
