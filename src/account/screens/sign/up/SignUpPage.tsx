/*
 * Takes an email address or phone number and hands it to `useSignUp`, which runs the sign-up and
 * returns its busy state and problem text. The typed text stays inside `AccountInput`, and the
 * page reaches it through a ref when it submits or switches to sign-in. Errors take two ways back:
 * those about the address go to the input, the others to `FormError`.
 */
import { useNavigation } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { AccountType } from '@/account/client/AccountType';
import { AccountCode as AccountKind } from '@/account/errors/inputChecks';
import { AccountInput, type AccountInputHandle } from '@/account/screens/sign/components/AccountInput';
import { AccountKindTabs } from '@/account/screens/sign/components/AccountKindTabs';
import { SignLayout } from '@/account/screens/sign/components/SignLayout';
import { SignPageSwitch } from '@/account/screens/sign/components/SignPageSwitch';
import { readInitialEntry, SignType } from '@/account/screens/sign/initialEntry';
import { GotoSignPage } from '@/account/state/signNavigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormError } from '@/component/form/FormError';
import { AgreementText } from './AgreementText';
import { InstitutionEntry } from './InstitutionEntry';
import { SignUpStatistics } from './SignUpStatistics';
import { useSignUp } from './useSignUp';

/** Creates an account for an email address or phone number. Verification code and password follow on separate pages. */
export default function SignUpPage() {
  const params = useParams('SignUp') ?? {};
  const navigation = useNavigation();
  const st = useStr();
  const accountInput = useRef<AccountInputHandle>(null);
  // The initialiser runs on the first render only, so later changes of the parameters don't
  // overwrite what the user has typed.
  const [initialEntry] = useState(() => readInitialEntry(params, SignType.signUp));
  // Whether the user enters an email address or a phone number.
  const [accountKind, setAccountKind] = useState(initialEntry.accountKind);
  // The ref is still empty while this line first runs, so the callback looks it up only when a
  // rejection arrives.
  const { isBusy, problem, signUp } = useSignUp(params, (reason) => accountInput.current?.reject(reason));

  // Analytics has its own names for the kinds, hence the mapping. Whatever isn't EMAIL is reported
  // as a phone number.
  const selectKind = (newKind: AccountKind) => {
    setAccountKind(newKind);
    SignUpStatistics.pickType(newKind === AccountKind.EMAIL ? AccountType.email : AccountType.phoneNumber);
  };

  // Runs for the button as well as for submitting from the input, so both go through the same
  // check.
  const submit = () => {
    const entry = accountInput.current?.read();
    // `read` has already shown why the address is invalid.
    if (!entry) return;
    keyboardDismiss();
    signUp(entry);
  };

  // The link to sign-in spreads the typed values after `params`, so they replace the address with
  // which this page was opened. Without a mounted input the spread adds nothing, and `params`
  // passes unchanged.
  return (
    <SignLayout
      title={st('sign_up_title')}
      footer={
        <>
          <InstitutionEntry />
          <SignPageSwitch
            question={st('sign_up_have_account')}
            answer={st('word_sign_in')}
            // Opens the sign-in form itself, prefilled with the current text, valid or not.
            onPress={() =>
              GotoSignPage({
                navigation,
                isDirect: true,
                action: 'replace',
                params: { ...params, ...accountInput.current?.typed() },
              })
            }
          />
          <AgreementText />
        </>
      }
    >
      {!params.hasChosenKind && <AccountKindTabs accountKind={accountKind} onChange={selectKind} />}
      <AccountInput
        ref={accountInput}
        type={SignType.signUp}
        accountKind={accountKind}
        initialEntry={initialEntry}
        hasAutoFocus
        onSubmit={submit}
      />
      <FormError text={problem} />
      <VButton type={VButtonType.primary} text={st('sign_up_next')} loading={isBusy} onPress={submit} />
    </SignLayout>
  );
}
