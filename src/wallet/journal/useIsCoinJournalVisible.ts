import { useEffect, useState } from 'react';
import { useAppWhiteListInfo } from '@/account/state/useAppWhiteListInfo';
import { LocalStorage } from '@/base/store/LocalStorage';

/** Whether the journal is available to the user. Once it was, it stays visible until the page is closed. */
export const useIsCoinJournalVisible = (): boolean => {
  const { CoinJournal: isAllowed } = useAppWhiteListInfo();
  const [isVisible, setVisible] = useState(false);
  if (isAllowed === true && !isVisible) setVisible(true);
  // The app itself never reads the stored value.
  useEffect(() => {
    if (typeof isAllowed === 'boolean') LocalStorage.setObject('KEY_COIN_JOURNAL_WHITELIST', isAllowed);
  }, [isAllowed]);
  return isVisible;
};
