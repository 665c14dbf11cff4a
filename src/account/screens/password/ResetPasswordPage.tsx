import { useRef, useState } from 'react';
import { AccountInput, type AccountInputHandle } from '@/account/screens/sign/components/AccountInput';
import { AccountKindTabs } from '@/account/screens/sign/components/AccountKindTabs';
import { SignLayout } from '@/account/screens/sign/components/SignLayout';
import { readInitialEntry, SignType } from '@/account/screens/sign/initialEntry';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormError } from '@/component/form/FormError';
import { useResetPassword } from './useResetPassword';

/** Resets a forgotten password. */
export default function ResetPasswordPage() {
  const params = useParams('ResetPasswordPage') ?? {};
  const st = useStr();
  const accountInput = useRef<AccountInputHandle>(null);
  // The account from the sign-in page, or else the one that was last used on this device.
  const [initialEntry] = useState(() => readInitialEntry(params, SignType.signIn));
  // Whether the user enters an email address or a phone number.
  const [accountKind, setAccountKind] = useState(initialEntry.accountKind);
  // An unknown account is reported in the account field, all other errors in `problem`.
  const { isBusy, problem, reset } = useResetPassword(params, (reason) =>
    accountInput.current?.reject(reason),
  );
  const submit = () => {
    const entry = accountInput.current?.read();
    if (!entry) return;
    keyboardDismiss();
    reset(entry);
  };
  return (
    <SignLayout title={st('password_reset_title')}>
      <AccountKindTabs accountKind={accountKind} onChange={setAccountKind} />
      <AccountInput
        ref={accountInput}
        // Password managers fill in the account as they do on the sign-in page.
        type={SignType.signIn}
        accountKind={accountKind}
        initialEntry={initialEntry}
        hasAutoFocus
        onSubmit={submit}
      />
      <FormError text={problem} />
      <VButton
        type={VButtonType.primary}
        text={st('password_reset_next')}
        loading={isBusy}
        onPress={submit}
      />
    </SignLayout>
  );
}
