import { AccountType } from '@/account/client/AccountType';
import type { Ways } from '@/base/error/refusalWords';
import { navigate } from '@/base/route/navigation';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import { appSheet } from '@/component/sheet/appSheet';
import { AccountTradeType } from '@/network/edition/edition';
import { isRecord } from '@/network/values';

const wayTo = (name: PlainMessageId, openPage: () => void) => {
  const open = () => {
    // A sheet whose button was refused stays open, and would cover the page.
    appSheet.dismissAll();
    openPage();
  };
  return (content: string) =>
    void showPersistentNotice({ content, next: { text: $st(name), open } }, 'refusal');
};

const deposit = wayTo('word_deposit', () => navigate('Deposit'));
/** Nothing can be sent to the futures account from outside. */
const moveToFutures = wayTo('transfer_button_title', () =>
  navigate('FutureAccountCoinTransfer', { isOnTheWay: true }),
);
const isOfFutures = (error: unknown) => isRecord(error) && error.account === AccountTradeType.trader;

/** For whoever can do something about a refusal. The others wait, or choose something else, as its text says. */
export const ways: Ways = {
  verify: wayTo('account_kyc_go_certify', () => navigate('KycResultPage')),
  topUp: (message, error) => (isOfFutures(error) ? moveToFutures : deposit)(message),
  addEmail: wayTo('account_bind_email', () => navigate('AccountBindPage', { bindType: AccountType.email })),
};
