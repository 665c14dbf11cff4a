import { useState } from 'react';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { LocalStorage } from '@/base/store/LocalStorage';
import { currentValueOf } from '@/network/store/currentValueOf';

export const LOCAL_STORAGE_KEY_CARD_TAB = 'LOCAL_STORAGE_KEY_CARD_TAB';

/** The card tab that the user selected last, undefined before the first time. Each user of the phone has their own. */
export default function useInitialCardTab() {
  const key = `${LOCAL_STORAGE_KEY_CARD_TAB}${useAccountInfoUserId() ?? ''}`;
  const [selection, setSelection] = useState<{ key: string; tab: string }>();
  const updateInitialTab = (tab: string) => {
    setSelection({ key, tab });
    LocalStorage.set(key, tab);
  };
  const initialTab = selection?.key === key ? selection.tab : currentValueOf(LocalStorage.get(key));
  return { initialTab, updateInitialTab };
}
