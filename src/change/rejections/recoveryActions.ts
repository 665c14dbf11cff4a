import type { RecoveryActions } from '@/base/error/rejectionTexts';
import { navigate } from '@/base/route/navigation';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import { appSheet } from '@/component/sheet/appSheet';
import { AccountTradeType } from '@/network/edition/edition';
import { isRecord } from '@/network/values';

/** Returns a function that shows an error message with a button, which opens a page. `name`: text of the button. */
const wayTo = (name: PlainMessageId, openPage: () => void) => {
  const open = () => {
    // The sheet with the failed button is still open, and would cover the page.
    appSheet.dismissAll();
    openPage();
  };
  return (content: string) =>
    void showPersistentNotice({ content, next: { text: $st(name), open } }, 'rejection');
};

const deposit = wayTo('word_deposit', () => navigate('Deposit'));
/** The futures account takes transfers only, no deposits. */
const moveToFutures = wayTo('transfer_button_title', () =>
  // `isOnTheWay`: the transfer page closes after the transfer.
  navigate('FutureAccountCoinTransfer', { isOnTheWay: true }),
);
const isOfFutures = (error: unknown) => isRecord(error) && error.account === AccountTradeType.trader;

/** Actions that error messages can offer. */
export const recoveryActions: RecoveryActions = {
  verify: wayTo('account_kyc_go_certify', () => navigate('KycResultPage')),
  topUp: (message, error) => (isOfFutures(error) ? moveToFutures : deposit)(message),
  addEmail: wayTo('account_bind_email', () => navigate('AccountBindPage', { bindType: 'email' })),
};
