import { setIdentityLauncher } from './kyc/identityKit';
import { keepKycDataLoaded } from './kyc/kycSlice';
import { initVisitorId } from './risk/initVisitorId';
import { AccountManager } from './signedIn/AccountManager';
import { watchSignIn } from './signedIn/watchSignIn';
import { appsFlyerMiddleware } from './state/appsFlyerMiddleware';

/** Restores the signed-in account and keeps it up to date. */
export const startAccount = async () => {
  initVisitorId();
  // Both wait for the account that `initAccountInfo` loads.
  keepKycDataLoaded();
  appsFlyerMiddleware();
  setIdentityLauncher(async (check) => {
    const { launchSNSMobileSDK } = await import('./screens/identity/check/launchSNSMobileSDK');
    return launchSNSMobileSDK(check);
  });
  await AccountManager.shared.initAccountInfo();
  watchSignIn();
  void AccountManager.shared.hmAccount.repeatEarlierLogouts();
};
