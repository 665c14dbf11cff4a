import { CommonActions } from '@react-navigation/native';
import { accountInfo } from '@/account/state/accountInfo';
import { GotoSignInOrSignUpPage, type SignNavigation } from '@/account/state/signNavigation';
import type { MainRouterName } from '@/base/route/names';

/** The page that opens a futures account. */
const openingPage: MainRouterName = 'CreateUnifiedPage';

/**
 * Whether the user may trade. If not, opens the page for signing in or opening an account.
 *
 * - `type`: type of the market. Only "PERP", for perpetual futures, requires a futures account.
 * - `isPaidFromSpot`: the order is paid from the spot account. The page then doesn't offer to transfer money to the new futures
 *   account, as that money would be missing for the order.
 */
export const checkTraderAccountEnable = (
  navigation: SignNavigation,
  type = 'PERP',
  isPaidFromSpot = false,
): boolean => {
  const { userId, isEnableManualAccount } = accountInfo.read();
  if (!userId) {
    GotoSignInOrSignUpPage(navigation);
    return false;
  }
  if (isEnableManualAccount || type !== 'PERP') return true;
  navigation.dispatch(CommonActions.navigate(openingPage, { hasPendingOrder: true, isPaidFromSpot }));
  return false;
};
