import { useEffect, useState } from 'react';
import { useAppWhiteListInfo } from '@/account/state/useAppWhiteListInfo';
import { LocalStorage } from '@/network/store/LocalStorage';

/** Whether the exchange offers the coin journal to the user. Once it has, the journal stays while the page lives. */
export const useIsCoinJournalVisible = (): boolean => {
  const { CoinJournal: isOpen } = useAppWhiteListInfo();
  const [isVisible, setVisible] = useState(false);
  if (isOpen === true && !isVisible) setVisible(true);
  useEffect(() => {
    if (typeof isOpen === 'boolean') LocalStorage.setObject('KEY_COIN_JOURNAL_WHITELIST', isOpen);
  }, [isOpen]);
  return isVisible;
};
