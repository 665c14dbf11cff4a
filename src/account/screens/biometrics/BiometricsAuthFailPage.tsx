/*
 * Connects the parameters of the `BiometricsAuthFail` route to `BiometricCheckFailed`, which calls
 * the passed functions when the user repeats or leaves the check.
 */
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { useSupportedBiometry } from '@/account/deviceKeys/useSupportedBiometry';
import { VerificationExpired } from '@/account/screens/verify/VerificationExpired';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { BiometricCheckFailed } from './BiometricCheckFailed';
import { keyTypeOf } from './deviceKey';

/** Shown after face or fingerprint recognition has failed. */
export default function BiometricsAuthFailPage() {
  // Without parameters, all four values are undefined, and the page ends at `VerificationExpired`.
  const { biometricsAuthFunc, cancelFunc, isBindBiometricsAuth, verifyAnotherWay } =
    useParams('BiometricsAuthFail') ?? {};
  // These hooks have to stay above the early return, because React needs the same hooks in each
  // render.
  const st = useStr();
  const { supportType } = useSupportedBiometry();
  const feature = BiometryUtils.getTypeName(st, supportType) || st('biometrics_fingerprint');
  // Functions are lost if the page is reloaded.
  if (typeof biometricsAuthFunc !== 'function') return <VerificationExpired />;
  // A missing `isBindBiometricsAuth` counts as a verification page below, so a retry first goes
  // back to it.
  return (
    <BiometricCheckFailed
      type={keyTypeOf(supportType)}
      message={st('biometrics_failed', { feature })}
      isVerificationPageBelow={isBindBiometricsAuth !== true}
      retry={biometricsAuthFunc}
      cancel={cancelFunc}
      startWithCodes={verifyAnotherWay}
    />
  );
}
