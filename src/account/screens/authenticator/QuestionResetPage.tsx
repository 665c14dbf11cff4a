import { StackActions } from '@react-navigation/native';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import { useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { readFailure, unknownAccount } from '@/account/errors/accountFailure';
import { isEmail, isPhoneNumber } from '@/account/errors/inputChecks';
import { PasswordField } from '@/account/screens/password/PasswordField';
import { usePasswordField } from '@/account/screens/password/usePasswordField';
import { sessionDependencies } from '@/account/screens/sign/sessionDependencies';
import { withCodePage } from '@/account/screens/verify/session/codePage';
import { VerifyLayout } from '@/account/screens/verify/VerifyLayout';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { useAccountInfo } from '@/account/state/accountHooks';
import { ResetOtpSession } from '@/account/verification/accountSessions';
import type { StepRequest } from '@/account/verification/StepRequest';
import { useSession } from '@/account/verification/useSession';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { goBack, navigationContainerRef } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormField } from '@/component/form/FormField';
import { QuestionResetVerifyPage } from './QuestionResetVerifyPage';
import { useFailureText } from './useFailureText';
import { useOpenStep } from './useOpenStep';

/** Steps that ask security questions instead of codes. */
const isQuestionStep = ({ verifyTypes }: StepRequest) => verifyTypes.includes('questions');

/**
 * Resets a lost authenticator with the password, verification codes and, if the server requires it, security questions. `typed`
 * is the account from the sign-in form.
 */
export const QuestionResetPage = ({ typed: initialAccount }: { typed?: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const run = useSession();
  const failureText = useFailureText(VerifyCodeAction.reset_otp);
  const { userId, accounts, previousAccounts } = useAccountInfo();
  const [account, setAccount] = useState(
    accounts?.[0]?.account || initialAccount || previousAccounts?.[0]?.account || '',
  );
  const [accountError, setAccountError] = useState<string>();
  const password = usePasswordField();
  const [isBusy, setBusy] = useState(false);
  // The step with the security questions, which this page shows itself.
  const { step: questions, openStep, closeStep } = useOpenStep(failureText);
  const [isReset, setReset] = useState(false);
  /** Continues the current session with another password after a wrong one. */
  const retryWithPassword = useRef<(password: string) => void>(undefined);

  const showFailure = (failure: unknown) => {
    // `failureText` explains locked accounts in a sheet, and returns undefined. All other errors are shown in a field.
    const text = failureText(failure);
    if (readFailure(failure).code === unknownAccount) setAccountError(text);
    else if (text !== undefined) password.reject(text);
  };
  const endWithoutReset = (failure?: unknown) => {
    retryWithPassword.current = undefined;
    setBusy(false);
    closeStep();
    if (failure !== undefined) showFailure(failure);
  };

  const start = (accountName: string, typedPassword: string) => {
    const isEmailAccount = accountName.includes('@');
    const dependencies = withCodePage(
      {
        ...sessionDependencies(),
        requestPassword: (sendPassword, rejection) => {
          if (!rejection) {
            sendPassword(typedPassword);
            return;
          }
          retryWithPassword.current = sendPassword;
          setBusy(false);
          showFailure(rejection);
        },
        onSuccess: () => {
          if (userId) AccountManager.shared.refreshOtpState();
          setReset(true);
        },
        onError: endWithoutReset,
        onCancel: () => endWithoutReset(),
      },
      {
        action: VerifyCodeAction.reset_otp,
        email: isEmailAccount ? accountName : undefined,
        phone: isEmailAccount ? undefined : accountName,
      },
    );
    const session = new ResetOtpSession({
      ...dependencies,
      requestVerifyData: (request) => {
        if (isQuestionStep(request)) openStep(request);
        else dependencies.requestVerifyData?.(request);
      },
    });
    run(session);
    session.start(accountName);
  };

  const submit = () => {
    if (isBusy) return;
    keyboardDismiss();
    const accountName = account.trim();
    const isValidAccount = accountName.includes('@') ? isEmail(accountName) : isPhoneNumber(accountName);
    const typedPassword = password.read();
    setAccountError(isValidAccount ? undefined : st('reset_account_wrong'));
    if (!isValidAccount || !typedPassword) return;
    setBusy(true);
    const sendPassword = retryWithPassword.current;
    retryWithPassword.current = undefined;
    if (sendPassword) sendPassword(typedPassword);
    else start(accountName, typedPassword);
  };

  // Signed-in users return to the page that binds a new authenticator, others to the sign-in form, which keeps its input.
  const continueFlow = () =>
    userId
      ? goBack()
      : navigationContainerRef.dispatch(StackActions.popTo('SignInV1', undefined, { merge: true }));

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
  if (questions)
    return (
      <QuestionResetVerifyPage
        account={account.trim()}
        rejection={questions.rejection}
        verify={questions.request.verify}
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
          // The current session belongs to the previous account.
          retryWithPassword.current = undefined;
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
