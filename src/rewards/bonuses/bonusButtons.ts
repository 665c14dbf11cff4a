import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { bonusFamilies } from './families';
import type { EBonusButtonType } from './terms';

interface BonusContext {
  /** Default: bonuses for grid bots. */
  family?: (typeof bonusFamilies)[keyof typeof bonusFamilies];
  order_id?: string;
  /** Opens the sheet for taking part in the bonus's task. */
  register?: () => void;
}

interface BonusButton {
  text: () => string;
  go: (context: BonusContext) => void;
}

/** All buttons close their sheet. These do nothing else. */
const doNothing = () => {};
const openDetails = ({ family = bonusFamilies.future_grid }: BonusContext) => family.openDetails();

/** Labels and actions of the buttons for a bonus. */
export const bonusButtons: Record<EBonusButtonType, BonusButton> = {
  cancel: { text: () => $st('button_cancel'), go: doNothing },
  gotIt: { text: () => $st('got_it_title'), go: doNothing },
  support: { text: () => $st('bank_transfer_deposit2_support'), go: () => navigate('SupportPage') },
  // Both open the page of the bonuses: `goForBill` after collecting one, `bonusDetail` if an unused one prevents that.
  goForBill: { text: () => $st('bonus_grid_use'), go: openDetails },
  bonusDetail: { text: () => $st('bonus_grid_use'), go: openDetails },
  gotoOrderDetails: {
    text: () => $st('bonus_grid_see_bot'),
    go: ({ family = bonusFamilies.future_grid, order_id }) => order_id && family.openOrder(order_id),
  },
  gotoKycPage: { text: () => $st('account_kyc_go_certify'), go: () => navigate('KycResultPage') },
  goToDeposit: { text: () => $st('word_deposit'), go: () => navigate('Deposit') },
  register: { text: () => $st('bonus_claim_error_to_register'), go: ({ register }) => register?.() },
};
