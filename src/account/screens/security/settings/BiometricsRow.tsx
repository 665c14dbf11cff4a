/*
 * Offers biometric protection on devices that can guard a key, and hides the row elsewhere.
 */
import Fingerprint from 'lucide-react-native/icons/fingerprint-pattern';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigateTo } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { SettingItem } from '@/component/list/SettingItem';
import { BiometryUtils } from '../../../deviceKeys/BiometryUtils';
import { useBiometricBound } from '../../../deviceKeys/useBiometricBound';

const Row = () => {
  const st = useStr();
  // Undefined means loading and shows no value, while false shows the text for binding.
  const isBound = useBiometricBound(usePageActive());
  return (
    <SettingItem
      noDivider
      icon={Fingerprint}
      title={st('biometrics_title')}
      value={isBound === undefined ? undefined : st(isBound ? 'security_bound' : 'security_bind')}
      isOn={isBound}
      onPress={() => navigateTo('BiometricsAuth')}
    />
  );
};

/** Only on phones that can guard a key. */
export const BiometricsRow = () => {
  // Decided here rather than in `Row`, so that an unsuitable device never mounts it and never runs
  // its binding hook.
  const canGuardKey =
    BiometryUtils.isDeviceInSafeList() ||
    BiometryUtils.isDeviceInPasscodeList() ||
    BiometryUtils.isSpecialSupportTrelm();
  return canGuardKey && <Row />;
};
