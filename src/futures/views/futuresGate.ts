import { CommonActions, StackActions } from '@react-navigation/native';
import { useEffect } from 'react';
import { accountInfo } from '@/account/state/accountInfo';
import { GotoSignInOrSignUpPage, GotoSignPage, type SignNavigation } from '@/account/state/signNavigation';
import type { MainRouterName } from '@/base/route/names';
import { useSlice } from '@/base/store/useSlice';

/** Where the account for futures is opened. */
const openingPage: MainRouterName = 'CreateUnifiedPage';

/** Whether the user may trade; if not, the page that helps is open already. */
export const checkTraderAccountEnable = (navigation: SignNavigation, type = 'PERP'): boolean => {
  const { userId, isEnableManualAccount } = accountInfo.read();
  if (!userId) {
    GotoSignInOrSignUpPage(navigation);
    return false;
  }
  if (isEnableManualAccount || type !== 'PERP') return true;
  navigation.dispatch(CommonActions.navigate(openingPage, { isOnTheWay: true }));
  return false;
};

/** The same for a whole page: the one that helps takes its place. */
export const useCheckFutureEnableReplacePage = (navigation: SignNavigation) => {
  const { isInitialized, userId, isEnableManualAccount } = useSlice(accountInfo);
  useEffect(() => {
    // Before the stored account has been read, nobody is known to be a guest.
    if (!isInitialized) return;
    if (!userId) GotoSignPage({ navigation, action: 'replace' });
    else if (!isEnableManualAccount) navigation.dispatch(StackActions.replace(openingPage));
  }, [isInitialized, userId, isEnableManualAccount, navigation]);
};
