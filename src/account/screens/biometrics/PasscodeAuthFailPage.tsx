import { VerificationExpired } from '@/account/screens/verify/VerificationExpired';
import { BiometricType } from '@/account/verification/vocabulary/BiometricType';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { BiometricCheckFailed } from './BiometricCheckFailed';

/** Shown if the passcode was wrong or not entered. */
export default function PasscodeAuthFailPage() {
  const { passcodeAuthFunc, cancelFunc, targetAction } = useParams('PasscodeAuthFail') ?? {};
  const st = useStr();
  // After a reload in a browser, the function is missing.
  if (typeof passcodeAuthFunc !== 'function') return <VerificationExpired />;
  return (
    <BiometricCheckFailed
      type={BiometricType.Passcode}
      message={st('biometrics_failed_passcode')}
      isVerificationPageBelow={targetAction !== VerifyCodeAction.bind_biometric_keys}
      retry={passcodeAuthFunc}
      cancel={cancelFunc}
    />
  );
}
