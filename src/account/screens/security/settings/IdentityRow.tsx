/*
 * Shows how far the user's identity is verified, and opens the page with the result.
 */
import BadgeCheck from 'lucide-react-native/icons/badge-check';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { SettingItem } from '@/component/list/SettingItem';
import { useKycData } from '../../../kyc/kycSlice';
import { KycState, kycStateNames, kycStateOf } from '../../identity/level/kycState';

export const IdentityRow = () => {
  const st = useStr();
  const kycData = useKycData();
  // Undefined until the data is there, which leaves the value out. Only `levelTwo` gets the check
  // mark; lower states show just their name.
  const state = kycData && kycStateOf(kycData);
  return (
    <SettingItem
      noDivider
      icon={BadgeCheck}
      title={st('account_secure_kyc_title')}
      value={state && st(kycStateNames[state])}
      isOn={state === KycState.levelTwo}
      onPress={() => navigate('KycResultPage')}
    />
  );
};
