import { useEffect, useState } from 'react';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { accountInfo } from '@/account/state/accountInfo';
import { useSlice } from '@/base/store/useSlice';
import { FuturesQuizPage } from './FuturesQuizPage';
import { FuturesQuizSuccessPage } from './FuturesQuizSuccessPage';

/** Opens the account for manual futures trading. */
export default function CreateUnifiedPage() {
  const { userId, isEnableManualAccount } = useSlice(accountInfo);
  // Id of the user who has opened an account on this page. `accountInfo` is updated a little later.
  const [openedFor, setOpenedFor] = useState<string>();
  useEffect(() => {
    // The account may have been opened on another device since the user info was loaded.
    if (isEnableManualAccount === false) AccountManager.shared.refreshUserInfo();
  }, [isEnableManualAccount]);
  const isOpen = Boolean(userId) && (isEnableManualAccount || openedFor === userId);
  return isOpen ? <FuturesQuizSuccessPage /> : <FuturesQuizPage onOpened={() => setOpenedFor(userId)} />;
}
