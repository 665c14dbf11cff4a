import { useNavigation } from '@react-navigation/native';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { AccountType } from '@/account/client/AccountType';
import { outcomeUnknown } from '@/account/errors/lostResponse';
import { sessionDependencies } from '@/account/screens/sign/sessionDependencies';
import { withCodePage } from '@/account/screens/verify/session/codePage';
import { AccountManager } from '@/account/signedIn/AccountManager';
import type { AccountIdentity } from '@/account/state/accountInfo';
import { findAddress } from '@/account/state/displayAccount';
import { BindOtpSession } from '@/account/verification/accountSessions';
import type { StepRequest } from '@/account/verification/StepRequest';
import { useSession } from '@/account/verification/useSession';
import { VerifyDataKey } from '@/account/verification/vocabulary/codeFields';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { goBack } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useConfirmLeave } from '@/community/views/useConfirmLeave';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormError } from '@/component/form/FormError';
import { ProgressHud } from '@/component/progress/ProgressHud';
import type { AuthenticatorKey } from './authenticatorApp';
import { BindOtpPage } from './BindOtpPage';
import { useFailureText } from './useFailureText';
import { useOpenStep } from './useOpenStep';

/** The new authenticator's secret key, which the server sends with the last step. `undefined` for earlier steps. */
const readAuthenticatorKey = ({ paramData }: StepRequest, account: string): AuthenticatorKey | undefined => {
  const { secret, username } = paramData;
  if (typeof secret !== 'string' || !secret) return undefined;
  return { secret, username: typeof username === 'string' && username ? username : account };
};

/** Binds an authenticator. First the user enters verification codes, then the first code of the new authenticator. */
export const BindOtpFlow = ({ accounts }: { accounts: AccountIdentity[] }) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const replaceSession = useSession();
  const navigation = useNavigation();
  const failureText = useFailureText(VerifyCodeAction.bind_otp);
  /** Before the key is shown, a lost response can't have bound anything. */
  const failureTextBeforeKey = (failure: unknown) =>
    failure === outcomeUnknown ? st('account_error_-99900') : failureText(failure);
  /** Once the key is shown, a lost response can mean that the authenticator was bound. */
  const failureTextAfterKey = (failure: unknown) =>
    failure === outcomeUnknown ? st('authenticator_maybe_on') : failureText(failure);
  const { step, openStep, closeStep } = useOpenStep(failureTextAfterKey);
  const [error, setError] = useState<string>();
  const [isBusy, setBusy] = useState(false);
  const [isBound, setBound] = useState(false);
  /** The step to which the user has sent the authenticator's first code. A rejected code starts a new step. */
  const [answeredStep, setAnsweredStep] = useState<StepRequest>();
  const email = findAddress(accounts, AccountType.email);
  const phone = findAddress(accounts, AccountType.phoneNumber);
  const account = email || phone;
  const key = step && readAuthenticatorKey(step.request, account);
  // The user may have added the key to an authenticator app already. Leaving makes it invalid, unless its first code is being
  // verified: then the authenticator may still be bound.
  const isCodePending = step !== undefined && step.request === answeredStep;
  useConfirmLeave(key !== undefined && !isBound, {
    title: st('authenticator_leave'),
    content: st(isCodePending ? 'authenticator_maybe_on' : 'authenticator_leave_text'),
    stay: st('authenticator_leave_not'),
  });
  // The user may have left the page before the response arrived.
  useEffect(() => {
    if (isBound && navigation.isFocused()) goBack();
  }, [isBound, navigation]);

  const start = () => {
    setBusy(true);
    setError(undefined);
    const finish = (text?: string) => {
      setBusy(false);
      closeStep();
      setError(text);
    };
    let isKeyShown = false;
    const dependencies = withCodePage(
      {
        ...sessionDependencies(),
        onSuccess: () => {
          AccountManager.shared.refreshOtpState();
          ProgressHud.showSuccessWithStatus(st('authenticator_is_on'));
          setBound(true);
        },
        onError: (failure) => {
          const textOf = isKeyShown ? failureTextAfterKey : failureTextBeforeKey;
          finish(textOf(failure));
        },
        onCancel: () => finish(),
      },
      { action: VerifyCodeAction.bind_otp, email, phone },
    );
    const session = new BindOtpSession({
      ...dependencies,
      requestVerifyData: (request) => {
        // The verification codes have their own page. The last step, which contains the secret key, opens here.
        if (readAuthenticatorKey(request, account)) {
          isKeyShown = true;
          openStep(request);
        } else dependencies.requestVerifyData?.(request);
      },
    });
    replaceSession(session);
    session.start(account);
  };

  if (key)
    return (
      <BindOtpPage
        authenticatorKey={key}
        // Number of rejected codes. `rejection` is the reason of the last one.
        rejectionCount={step.rejectionCount}
        rejection={step.rejection}
        onCode={(code) => {
          setAnsweredStep(step.request);
          step.request.verify({ [VerifyDataKey.verify_otp]: code });
        }}
      />
    );
  return (
    <AccountFormPage
      title={st('authenticator_bind_title')}
      footer={
        <>
          <FormError text={error} />
          <VButton
            type={VButtonType.primary}
            text={st('authenticator_start')}
            loading={isBusy}
            onPress={start}
          />
        </>
      }
    >
      <View style={style.intro}>
        <ShieldCheck size={56} strokeWidth={1.5} color={theme.accent} />
        <Text style={style.title}>{st('authenticator_intro_title')}</Text>
      </View>
    </AccountFormPage>
  );
};

const styles = createStyles((t) => ({
  intro: { alignItems: 'center', gap: 12, paddingVertical: 32 },
  title: { ...font.title, fontWeight: '600', textAlign: 'center', color: t.accent },
}));
