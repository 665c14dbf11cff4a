import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { bonusFamilies } from './families';
import type { EBonusButtonType } from './terms';

interface About {
  family?: (typeof bonusFamilies)[keyof typeof bonusFamilies];
  order_id?: string;
  /** Opens the sheet that registers for the bonus's task. */
  register?: () => void;
}

interface BonusButton {
  text: () => string;
  go: (about: About) => void;
}

const stay = () => {};
const openDetails = ({ family = bonusFamilies.future_grid }: About) => family.openDetails();

/** What can be done about a bonus, as a button says it. */
export const bonusButtons: Record<EBonusButtonType, BonusButton> = {
  cancel: { text: () => $st('button_cancel'), go: stay },
  gotIt: { text: () => $st('got_it_title'), go: stay },
  support: { text: () => $st('bank_transfer_deposit2_support'), go: () => navigate('SupportPage') },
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
