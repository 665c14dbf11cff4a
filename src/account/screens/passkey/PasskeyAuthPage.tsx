/*
 * Confirms one verification step with a passkey or with biometrics, whichever the request allows.
 * The route's parameters bring the request; pressing the button obtains a credential, marks the
 * step as answered and passes the credential to the request's verify function. A cancelled or
 * failed attempt leaves the page ready for another try. If the service refuses the answer, the
 * reason arrives with a new request and is shown from the start.
 */
import { useState } from 'react';
import { useSupportedBiometry } from '@/account/deviceKeys/useSupportedBiometry';
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { isBiometricStep } from '@/account/screens/verify/biometrics/signWithDeviceKey';
import {
  type DisplayedStep,
  displayedStepOf,
  markAnswered,
} from '@/account/screens/verify/step/displayedStep';
import { UnlessStepClosed } from '@/account/screens/verify/step/UnlessStepClosed';
import { isTooLateToCancel, useCancelOnLeave } from '@/account/screens/verify/step/useCancelOnLeave';
import { useMaskAccounts } from '@/account/screens/verify/step/useMaskAccounts';
import { VerificationExpired } from '@/account/screens/verify/VerificationExpired';
import { useAccountInfo } from '@/account/state/accountHooks';
import { displayAccount } from '@/account/state/displayAccount';
import type { StepAnswer } from '@/account/verification/StepRequest';
import { VerifyType } from '@/account/verification/vocabulary/VerifyType';
import { goBack } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useEffectOnce } from '@/component/hooks/timing';
import { ErrorText } from '@/component/text/ErrorText';
import { onBackButton } from '@/platform/page/backButton';
import { ConfirmationLayout } from './ConfirmationLayout';
import { confirmWithBiometrics } from './confirmWithBiometrics';
import { authenticateWithPasskey } from './credential/authenticateWithPasskey';
import { parsePasskeyError } from './credential/passkeyErrors';

interface StepProps {
  step: DisplayedStep;
  /** The account that is signing in, if any. */
  account?: string;
  /** Starts the verification again, with another method. */
  verifyAnotherWay?: () => void;
}

const PasskeyStep = ({ step, account, verifyAnotherWay }: StepProps) => {
  const { request } = step;
  const { verifyTypes, paramData, verify_failed: rejection, verify, cancel } = request;
  // A passkey takes precedence when a step allows both. The icon, the texts and the kind of
  // credential all follow this one flag.
  const isPasskey = verifyTypes.includes(VerifyType.verify_passkey);
  const st = useStr();
  const style = useStyle(styles);
  const { supportType } = useSupportedBiometry();
  const [phone, email] = useMaskAccounts(paramData.accounts);
  /** Masked. Empty during a sign-in. */
  const signedInAccount = displayAccount(useAccountInfo(), true);
  // An account from the caller wins even if it is empty, because ?? only skips null and undefined.
  // Otherwise the first text that isn't empty is taken: with no e-mail address but a masked phone
  // number, the number is shown. If all are empty, the layout shows neither label nor account.
  const shownAccount = account ?? (email || phone || signedInAccount);
  const [isBusy, setBusy] = useState(false);
  // The initialiser runs once per mounted step, so clearing the text on a new attempt doesn't
  // bring the old refusal back.
  const [errorText, setErrorText] = useState(() => (rejection ? parseErrorTips(st, rejection) : ''));
  useCancelOnLeave(step, cancel);
  // After confirming, the request is already being processed and can't be cancelled by the back button.
  useEffectOnce(() => onBackButton(() => isTooLateToCancel(step)));

  /** Undefined if the user cancels biometrics, or if the step requires neither these nor a passkey. */
  const requestCredential = async (): Promise<StepAnswer | undefined> => {
    // A request without parameters is passed on as an empty JSON object, not as undefined.
    if (isPasskey)
      return { params: await authenticateWithPasskey(paramData.params ?? '{}', 'PasskeyAuthPage') };
    return isBiometricStep(verifyTypes) ? await confirmWithBiometrics(request, supportType) : undefined;
  };
  const confirm = () => {
    setBusy(true);
    setErrorText('');
    // Both handlers go to a single then, so the second hears only of failures in obtaining the
    // credential. An exception from verify would not be shown as a passkey error.
    requestCredential().then(
      (answer) => {
        // Nothing was confirmed, so the page becomes usable again without an error, and the step
        // stays unanswered and can still be cancelled.
        if (!answer) {
          setBusy(false);
          return;
        }
        // Marked before verify, which may lead on at once: from here on, leaving must not cancel
        // the request. The busy state is kept on purpose, so the buttons can't send a second
        // answer.
        markAnswered(step);
        verify(answer);
      },
      (error: unknown) => {
        setBusy(false);
        // The last argument adds the reason, which only signed-in users see.
        setErrorText(parsePasskeyError(st, error, signedInAccount !== ''));
      },
    );
  };

  return (
    <ConfirmationLayout
      method={isPasskey ? 'passkey' : 'biometrics'}
      title={st(isPasskey ? 'passkey_auth_title' : 'passkey_auth_title_biometrics')}
      text={shownAccount && st('word_account')}
      account={shownAccount}
      buttons={
        <>
          <VButton
            type={VButtonType.primary}
            text={st(isPasskey ? 'passkey_auth_confirm' : 'passkey_auth_confirm_biometrics')}
            loading={isBusy}
            onPress={confirm}
          />
          <VButton
            text={st(verifyAnotherWay ? 'verify_other_way' : 'button_cancel')}
            disabled={isBusy}
            onPress={verifyAnotherWay ?? goBack}
            style={style.second}
          />
        </>
      }
    >
      {errorText !== '' && <ErrorText style={style.errorText}>{errorText}</ErrorText>}
    </ConfirmationLayout>
  );
};

/** Verifies a step with a passkey or biometrics. The page stays open until the session continues. */
export default function PasskeyAuthPage() {
  const { requestParams, account, verifyAnotherWay } = useParams('PasskeyAuthPage') ?? {};
  // Without a function to receive the answer, confirming would lead nowhere, so the page says that
  // the verification has expired.
  if (typeof requestParams?.verify !== 'function') return <VerificationExpired />;
  // The step's id serves as the key below: a new step starts with its own error text and an idle
  // button instead of inheriting them from the previous one.
  const step = displayedStepOf(requestParams);
  return (
    <UnlessStepClosed request={requestParams}>
      <PasskeyStep key={step.id} step={step} account={account} verifyAnotherWay={verifyAnotherWay} />
    </UnlessStepClosed>
  );
}

const styles = createStyles((t) => ({
  second: { backgroundColor: 'transparent' },
  errorText: { ...font.body, textAlign: 'center', color: t.error },
}));
