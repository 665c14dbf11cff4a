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

/** Turns on and off that this phone confirms for the account. Phones that can't guard a key show nothing. */
export default function BiometricsAuthPage() {
  const { fromPage, onDismiss } = useParams('BiometricsAuth') ?? {};
  const st = useStr();
  const style = useStyle(styles);
  const isTold = useRef(false);
  const tell = (hasBound: boolean) => {
    if (!isTold.current && typeof onDismiss === 'function') onDismiss(hasBound);
    isTold.current = true;
  };
  useEffectOnce(() => () => tell(false));
  const isBySensor = BiometryUtils.isDeviceInSafeList() || BiometryUtils.isSpecialSupportTrelm();
  const isByPasscode = BiometryUtils.isDeviceInPasscodeList();
  const end = () => {
    // The page that waits for it knows before it is in front again: it would ask once more.
    tell(true);
    if (fromPage) goBack();
  };
  return (
    <View style={style.page}>
      <PageHeader title={st('biometrics_title')} />
      {(isBySensor || isByPasscode) && (
        <SignedInOnly>
          {isBySensor ? <BiometricsBindingView onBound={end} /> : <PasscodeBindingView onBound={end} />}
        </SignedInOnly>
      )}
    </View>
  );
}

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
