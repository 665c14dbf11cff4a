import { AccountType } from '@/account/client/AccountType';
import type { WayOn } from '@/base/error/refusalWords';
import { navigate } from '@/base/route/navigation';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { tellUntilRead } from '@/component/alert/tellUntilRead';
import { appSheet } from '@/component/sheet/appSheet';

const wayTo = (name: PlainMessageId, openPage: () => void) => {
  const open = () => {
    // A sheet whose button was refused stays open, and would cover the page.
    appSheet.dismissAll();
    openPage();
  };
  return (content: string) => void tellUntilRead({ content, next: { text: $st(name), open } }, 'refusal');
};

/** For whoever can do something about a refusal. The others wait, or choose something else, as its text says. */
export const ways: Readonly<Record<WayOn, (message: string) => void>> = {
  verify: wayTo('account_kyc_go_certify', () => navigate('KycResultPage')),
  topUp: wayTo('word_deposit', () => navigate('Deposit')),
  addEmail: wayTo('account_bind_email', () => navigate('AccountBindPage', { bindType: AccountType.email })),
};
