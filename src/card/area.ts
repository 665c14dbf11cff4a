import { defineArea } from '@/base/area/defineArea';
import { userChange$ } from '@/network/user/userChange';
import { cleanPayCardMultiLocalStorage } from './storedCards';

const routes = {
  PayCardDetails: () => import('./screens/overview/PayCardDetails'),
  PayCardManage: () => import('./screens/overview/PayCardManage'),
  PayCardInterestsMore: () => import('./screens/overview/PayCardInterestsMore'),
  PayCardIntroductionMulti: () => import('./screens/application/PayCardIntroductionMulti'),
  PayCardCreateStepOne: () => import('./screens/application/PayCardCreateStepOne'),
  PayCardCreateStepTwo: () => import('./screens/application/PayCardCreateStepTwo'),
  PayCardInterestsFamily: () => import('./screens/application/PayCardInterestsFamily'),
  PayCardVipEntrance: () => import('./screens/application/PayCardVipEntrance'),
  PayCardTransfer: () => import('./screens/money/PayCardTransfer'),
  PayCardTransferHistory: () => import('./screens/money/PayCardTransferHistory'),
  PayCardAutoTransfer: () => import('./screens/money/PayCardAutoTransfer'),
  PayCardSpendingLimit: () => import('./screens/money/PayCardSpendingLimit'),
  PayCardTransactions: () => import('./screens/payments/PayCardTransactions'),
  PayCardOrderDetail: () => import('./screens/payments/PayCardOrderDetail'),
  PayCardVoucher: () => import('./screens/payments/PayCardVoucher'),
  PayCardVisaVerify: () => import('./screens/physical/PayCardVisaVerify'),
  PayCardVisaVerifyCommit: () => import('./screens/physical/PayCardVisaVerifyCommit'),
  PayCardVerifyMethod: () => import('./screens/physical/PayCardVerifyMethod'),
  PhysicalCardSteps: () => import('./screens/physical/PhysicalCardSteps'),
  PayCardPin: () => import('./screens/physical/PayCardPin'),
  PhysicalCardInvited: () => import('./screens/physical/PhysicalCardInvited'),
  PayCardPhoneWallet: () => import('./screens/physical/PayCardPhoneWallet'),
  PayCardFinancialList: () => import('./screens/benefits/PayCardFinancialList'),
  PayCardRebateRecords: () => import('./screens/benefits/PayCardRebateRecords'),
  PayCardJointlyTrip: () => import('./screens/benefits/PayCardJointlyTrip'),
  PayCardJointlyTripRates: () => import('./screens/benefits/PayCardJointlyTripRates'),
  PayCardTripOrders: () => import('./screens/benefits/PayCardTripOrders'),
  TripOrderDetail: () => import('./screens/benefits/TripOrderDetail'),
  VipLoungeBenefits: () => import('./screens/benefits/VipLoungeBenefits'),
  VipLoungeDetail: () => import('./screens/benefits/VipLoungeDetail'),
};

declare module '@/base/route/params' {
  interface AreaRoutes {
    card: typeof routes;
  }
}

export const cardArea = defineArea({
  name: 'card',
  routes,
  fromOutside: {
    // Messages lead to what waits for the user's word, never to a decision.
    PayCardVisaVerify: ['card_id'],
  },
  start: [() => userChange$.subscribe(cleanPayCardMultiLocalStorage)],
});
