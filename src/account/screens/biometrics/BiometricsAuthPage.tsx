import { useRef } from 'react';
import { View } from 'react-native';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { SignedInOnly } from '@/account/views/SignedInOnly';
import { goBack } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useEffectOnce } from '@/component/hooks/timing';
import { PageHeader } from '@/component/page/PageHeader';
import { BiometricsBindingView, PasscodeBindingView } from './BindingView';

/** Turns confirmation with this device on and off. Empty on devices that can't protect a key. */
export default function BiometricsAuthPage() {
  const { fromPage, onDismiss } = useParams('BiometricsAuth') ?? {};
  const st = useStr();
  const style = useStyle(styles);
  const isReported = useRef(false);
  /** Only the first result counts. Leaving the page without one reports `false`. */
  const reportResult = (hasBound: boolean) => {
    if (!isReported.current && typeof onDismiss === 'function') onDismiss(hasBound);
    isReported.current = true;
  };
  useEffectOnce(() => () => reportResult(false));
  // Confirmations use the fingerprint or face sensor if it is safe enough, or else the passcode. Sensors of Android 9 and 10
  // (`isSpecialSupportTrelm`) only confirm operations of the on-chain wallet.
  const usesSensor = BiometryUtils.isDeviceInSafeList() || BiometryUtils.isSpecialSupportTrelm();
  const usesPasscode = BiometryUtils.isDeviceInPasscodeList();
  const finish = () => {
    // Notify the waiting page before it becomes visible again, as it would otherwise ask a second time.
    reportResult(true);
    // Returns to the page that has asked for the binding, if any.
    if (fromPage) goBack();
  };
  return (
    <View style={style.page}>
      <PageHeader title={st('biometrics_title')} />
      {(usesSensor || usesPasscode) && (
        <SignedInOnly>
          {usesSensor ? <BiometricsBindingView onBound={finish} /> : <PasscodeBindingView onBound={finish} />}
        </SignedInOnly>
      )}
    </View>
  );
}

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
