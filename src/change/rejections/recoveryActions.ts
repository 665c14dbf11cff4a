import type { RecoveryActions } from '@/base/error/rejectionTexts';
import { navigate } from '@/base/route/navigation';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import { appSheet } from '@/component/sheet/appSheet';
import { AccountTradeType } from '@/network/edition/edition';
import { isRecord } from '@/network/values';

/** Returns a function that shows an error message with a button, which opens a page. `name`: text of the button. */
const createOffer = (name: PlainMessageId, openPage: () => void) => {
  const open = () => {
    // The sheet with the failed button is still open, and would cover the page.
    appSheet.dismissAll();
    openPage();
  };
  return (content: string) =>
    // A newer notice of the kind "rejection" replaces it.
    void showPersistentNotice({ content, next: { text: $st(name), open } }, 'rejection');
};

const offerDeposit = createOffer('word_deposit', () => navigate('Deposit'));
/** The futures account takes transfers only, no deposits. */
const offerTransfer = createOffer('transfer_button_title', () =>
  // `isOnTheWay`: the transfer page closes after the transfer.
  navigate('FutureAccountCoinTransfer', { isOnTheWay: true }),
);
/** Whether the futures account lacks money. */
const isFuturesShortage = (error: unknown) => isRecord(error) && error.account === AccountTradeType.trader;

/** Actions that error messages can offer. */
export const recoveryActions: RecoveryActions = {
  verify: createOffer('account_kyc_go_certify', () => navigate('KycResultPage')),
  topUp: (message, error) => (isFuturesShortage(error) ? offerTransfer : offerDeposit)(message),
  addEmail: createOffer('account_bind_email', () => navigate('AccountBindPage', { bindType: 'email' })),
};
