import { useNavigation } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { View } from 'react-native';
import { unknownAccount, wrongPassword } from '@/account/errors/accountFailure';
import { PasswordField } from '@/account/screens/password/PasswordField';
import { usePasswordField } from '@/account/screens/password/usePasswordField';
import { GotoSignUpPage } from '@/account/state/signNavigation';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { VButton, VButtonType } from '@/component/button/VButton';
import { CheckBox } from '@/component/choice/CheckBox';
import { FormError } from '@/component/form/FormError';
import { LinkButton } from '@/component/form/LinkButton';
import { useEffectOnce } from '@/component/hooks/timing';
import { AccountInput, type AccountInputHandle } from './components/AccountInput';
import { AccountKindTabs } from './components/AccountKindTabs';
import { SignLayout } from './components/SignLayout';
import { SignPageSwitch } from './components/SignPageSwitch';
import { readInitialEntry, SignType } from './initialEntry';
import type { SignParams } from './routes';
import { useSignIn } from './useSignIn';

/** Signs in with an email address or phone number, and a password. */
export const SignInPage = ({ params }: { params: SignParams }) => {
  const navigation = useNavigation();
  const st = useStr();
  const style = useStyle(styles);
  const accountInput = useRef<AccountInputHandle>(null);
  // The account that was typed on the previous page, or last used on this device.
  const [initialEntry] = useState(() => readInitialEntry(params, SignType.signIn));
  // Whether the user enters an email address or a phone number.
  const [accountKind, setAccountKind] = useState(initialEntry.accountKind);
  const password = usePasswordField();
  const [staysSignedIn, setStaysSignedIn] = useState(true);

  useEffectOnce(() => {
    if (initialEntry.text) password.focus();
  });

  /** Shows an error in the field that caused it. Returns false for other errors: `problem` has their text. */
  const showAtField = (code: number, text: string) => {
    if (code === wrongPassword) password.reject(text);
    else if (code === unknownAccount) accountInput.current?.reject(text);
    return code === wrongPassword || code === unknownAccount;
  };
  // `password.read` is called if the user started with a passkey, but has to use the password after all.
  const { isBusy, problem, canUsePasskey, signIn } = useSignIn(showAtField, password.read);

  const submit = ({ usesPasskey = false } = {}) => {
    // `read` shows an error in the field if the input is invalid.
    const entry = accountInput.current?.read();
    if (!entry) return;
    const typedPassword = usesPasskey ? '' : password.read();
    if (!typedPassword && !usesPasskey) return;
    keyboardDismiss();
    signIn({ entry, password: typedPassword, staysSignedIn });
  };
  /** Prefills the page that the user opens instead. */
  const currentInput = () => ({ ...params, ...accountInput.current?.typed() });

  return (
    <SignLayout
      title={st('sign_in_title')}
      footer={
        <SignPageSwitch
          question={st('sign_in_new_here')}
          answer={st('login_register_sign_up')}
          onPress={() =>
            // `isDirect` opens the form without the start page for new users.
            GotoSignUpPage({ navigation, isDirect: true, action: 'replace', params: currentInput() })
          }
        />
      }
    >
      {!params.hasChosenKind && <AccountKindTabs accountKind={accountKind} onChange={setAccountKind} />}
      <AccountInput
        ref={accountInput}
        type={SignType.signIn}
        accountKind={accountKind}
        initialEntry={initialEntry}
        hasAutoFocus={!initialEntry.text}
        onSubmit={password.focus}
      />
      <PasswordField {...password.field} label={st('password_label')} onSubmitEditing={() => submit()} />
      <View style={style.row}>
        <CheckBox
          checked={staysSignedIn}
          label={st('sign_in_keep')}
          onPress={setStaysSignedIn}
          style={style.keep}
        />
        <LinkButton
          text={st('sign_in_forgot')}
          onPress={() => navigate('ResetPasswordPage', currentInput())}
        />
      </View>
      <FormError text={problem} />
      <VButton
        type={VButtonType.primary}
        text={st('word_sign_in')}
        loading={isBusy}
        onPress={() => submit()}
      />
      {canUsePasskey && (
        <VButton
          text={st('sign_in_passkey')}
          disabled={isBusy}
          onPress={() => submit({ usesPasskey: true })}
        />
      )}
    </SignLayout>
  );
};

const styles = createStyles(() => ({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: 16,
    marginVertical: -8,
  },
  keep: { flexShrink: 1, paddingVertical: 12 },
}));
