/*
 * Declares the card area: its screens, the parameters that links may pass to them, and the work
 * done at its start. Screens are given as import functions, so the code of a screen is fetched
 * when its function is called, not together with this module. The same `routes` object feeds both
 * the area and the route types, which keeps the two in step. At the start, the area subscribes to
 * changes of the user to clear stored card data, and prepares the phone's wallet where that is
 * Apple's.
 */
import { defineArea } from '@/base/route/defineArea';
import { userChange$ } from '@/network/user/userChange';
import { getPhoneWallet } from '@/platform/otherApps/phoneWallet';
import { cleanPayCardMultiLocalStorage } from './storedCards';

/**
 * The keys are the route names. A key used in `deepLinks` must match one here, and renaming one
 * also changes the types derived below.
 */
const routes = {
  PayCardDetails: () => import('./screens/overview/PayCardDetails'),
  PayCardManage: () => import('./screens/overview/PayCardManage'),
  PayCardInterestsMore: () => import('./screens/overview/PayCardInterestsMore'),
  PayCardIntroductionMulti: () => import('./screens/application/PayCardIntroductionMulti'),
  PayCardCreateStepOne: () => import('./screens/application/PayCardCreateStepOne'),
  PayCardCreateStepTwo: () => import('./screens/application/PayCardCreateStepTwo'),
  PayCardInterestsFamily: () => import('./screens/application/PayCardInterestsFamily'),
  PayCardVipEntrance: () => import('./screens/application/PayCardVipEntrance'),
  // Not listed in `deepLinks`, unlike the history next to it, which only shows transfers.
  PayCardTransfer: () => import('./screens/money/PayCardTransfer'),
  PayCardTransferHistory: () => import('./screens/money/PayCardTransferHistory'),
  PayCardAutoTransfer: () => import('./screens/money/PayCardAutoTransfer'),
  PayCardSpendingLimit: () => import('./screens/money/PayCardSpendingLimit'),
  PayCardTransactions: () => import('./screens/payments/PayCardTransactions'),
  // Links identify a payment by `issuer` and `id` together, here and for the voucher, while most
  // other pages take a `card_id`.
  PayCardOrderDetail: () => import('./screens/payments/PayCardOrderDetail'),
  PayCardVoucher: () => import('./screens/payments/PayCardVoucher'),
  PayCardVisaVerify: () => import('./screens/approvals/PayCardVisaVerify'),
  // Has no entry in `deepLinks`, as this is where a payment is decided. Adding one would break the
  // rule stated there.
  PayCardVisaVerifyCommit: () => import('./screens/approvals/PayCardVisaVerifyCommit'),
  PayCardVerifyMethod: () => import('./screens/approvals/PayCardVerifyMethod'),
  PhysicalCardSteps: () => import('./screens/physical/PhysicalCardSteps'),
  PayCardPin: () => import('./screens/physical/PayCardPin'),
  PhysicalCardInvited: () => import('./screens/invitation/PhysicalCardInvited'),
  PayCardPhoneWallet: () => import('./screens/phoneWallet/PayCardPhoneWallet'),
  PayCardFinancialList: () => import('./screens/earnings/PayCardFinancialList'),
  PayCardRebateRecords: () => import('./screens/earnings/PayCardRebateRecords'),
  PayCardJointlyTrip: () => import('./screens/trip/PayCardJointlyTrip'),
  PayCardJointlyTripRates: () => import('./screens/trip/PayCardJointlyTripRates'),
  PayCardTripOrders: () => import('./screens/trip/PayCardTripOrders'),
  TripOrderDetail: () => import('./screens/trip/TripOrderDetail'),
  VipLoungeBenefits: () => import('./screens/lounge/VipLoungeBenefits'),
  VipLoungeDetail: () => import('./screens/lounge/VipLoungeDetail'),
};

/**
 * Merges these routes into the app-wide interface, so their names and parameters are known to the
 * type checker without importing any screen.
 */
declare module '@/base/route/params' {
  interface AreaRoutes {
    card: typeof routes;
  }
}

export const cardArea = defineArea({
  name: 'card',
  routes,
  deepLinks: {
    // Messages may open the list of pending approvals, but never approve or reject a payment.
    PayCardVisaVerify: ['card_id'],
    // After a reload, these show the same card or payment again. None of them moves money.
    PayCardDetails: ['card_id'],
    PayCardInterestsMore: ['card_id'],
    PayCardTransferHistory: ['card_id'],
    PayCardTransactions: ['card_id'],
    PayCardOrderDetail: ['issuer', 'id'],
    PayCardVoucher: ['issuer', 'id'],
    PayCardFinancialList: ['card_id'],
    PayCardRebateRecords: ['card_id'],
    TripOrderDetail: ['order_id'],
    // Keeps the card type if the form is reloaded in a browser.
    PayCardIntroductionMulti: ['card_type'],
    PayCardCreateStepOne: ['card_type'],
    PayCardCreateStepTwo: ['card_type'],
  },
  start: [
    () => userChange$.subscribe(cleanPayCardMultiLocalStorage),
    () => {
      const wallet = getPhoneWallet();
      // Also returns if there is no wallet, since `wallet?.kind` is then undefined. After this
      // line, `wallet` is known to exist, so the callback can use its `service`.
      if (wallet?.kind !== 'apple') return;
      // Lets users add their cards from the wallet app itself. Loaded in the background, as the first page doesn't need it.
      void import('./phoneWallet/extensionCredentials').then(({ syncExtensionCredentials: startSync }) =>
        startSync(wallet.service),
      );
    },
  ],
});
