/*
 * Runs a reset in one component that shows one of three views: the form for account and password,
 * the security questions, or the confirmation at the end. `submit` checks the input and hands it
 * to useAuthenticatorReset, whose `isReset` and `questions` then decide which view is rendered.
 * The hook reports errors through two callbacks, one for the account field and one for the
 * password field.
 */
import { StackActions } from '@react-navigation/native';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { isEmail, isPhoneNumber } from '@/account/errors/inputChecks';
import { PasswordField } from '@/account/screens/password/PasswordField';
import { usePasswordField } from '@/account/screens/password/usePasswordField';
import { VerifyLayout } from '@/account/screens/verify/VerifyLayout';
import { useAccountInfo } from '@/account/state/accountHooks';
import { goBack, navigationContainerRef } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormField } from '@/component/form/FormField';
import { QuestionResetVerifyPage } from './QuestionResetVerifyPage';
import { useAuthenticatorReset } from './useAuthenticatorReset';

/**
 * Resets a lost authenticator with the password, verification codes and, if the server requires it, security questions. `typed`
 * is the account from the sign-in form.
 */
export const QuestionResetPage = ({ typed: initialAccount }: { typed?: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const { userId, accounts, previousAccounts } = useAccountInfo();
  // The signed-in account comes first, then the typed one, then the last one used here. `||` also
  // skips empty texts, which `??` would keep. The value is read only on the first render, so later
  // changes of the account info don't overwrite the user's input.
  const [account, setAccount] = useState(
    accounts?.[0]?.account || initialAccount || previousAccounts?.[0]?.account || '',
  );
  const [accountError, setAccountError] = useState<string>();
  const password = usePasswordField();
  const { isBusy, isReset, questions, reset, discardSession } = useAuthenticatorReset({
    onUnknownAccount: setAccountError,
    onRejected: password.reject,
  });

  // Called by the button and by the keyboard's submit key, so it checks `isBusy` itself instead of
  // relying on the button's loading state.
  const submit = () => {
    if (isBusy) return;
    keyboardDismiss();
    const accountName = account.trim();
    // An "@" decides which check applies: "me@mail" is tested as an email address, "12345" as a
    // phone number.
    const isValidAccount = accountName.includes('@') ? isEmail(accountName) : isPhoneNumber(accountName);
    // Read before the return below, so a wrong account doesn't skip the password.
    const typedPassword = password.read();
    // Also clears the error of an earlier attempt once the account is valid.
    setAccountError(isValidAccount ? undefined : st('reset_account_wrong'));
    if (!isValidAccount || !typedPassword) return;
    reset(accountName, typedPassword);
  };

  // Signed-in users return to the page that binds a new authenticator, others to the sign-in form, which keeps its input.
  const continueFlow = () =>
    userId
      ? goBack()
      : navigationContainerRef.dispatch(StackActions.popTo('SignInV1', undefined, { merge: true }));

  // Tested before `questions`, so a finished reset shows the confirmation even if questions are
  // still set.
  if (isReset)
    return (
      <VerifyLayout title={st('authenticator_reset_title')}>
        <View style={style.done}>
          <CircleCheck size={56} strokeWidth={1.5} color={theme.green} />
          <Text style={style.title}>{st('authenticator_is_off')}</Text>
        </View>
        <VButton
          type={VButtonType.primary}
          text={userId ? st('authenticator_bind_new') : st('word_sign_in')}
          onPress={continueFlow}
        />
      </VerifyLayout>
    );
  // The form is not rendered meanwhile, so `account` can't be edited and, trimmed, is still the
  // name that `submit` sent.
  if (questions)
    return (
      <QuestionResetVerifyPage
        account={account.trim()}
        request={questions.request}
        rejection={questions.rejection}
      />
    );
  return (
    <VerifyLayout title={st('authenticator_reset_title')}>
      <FormField
        label={st('reset_account')}
        autoComplete="username"
        returnKeyType="next"
        value={account}
        onChange={(text) => {
          // Runs on every edit, so a session started for the previous account is not continued
          // with another one.
          discardSession();
          setAccount(text);
          setAccountError(undefined);
        }}
        error={accountError}
        onSubmitEditing={submit}
      />
      <PasswordField {...password.field} label={st('password_label')} onSubmitEditing={submit} />
      <VButton type={VButtonType.primary} text={st('verify_continue')} loading={isBusy} onPress={submit} />
    </VerifyLayout>
  );
};

const styles = createStyles((t) => ({
  done: { alignItems: 'center', gap: 12, paddingVertical: 32 },
  title: { ...font.title, fontWeight: '600', textAlign: 'center', color: t.accent },
}));
