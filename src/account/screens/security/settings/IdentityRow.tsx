import BadgeCheck from 'lucide-react-native/icons/badge-check';
import { navigate } from '@/app/base/route/navigation';
import { useStr } from '@/app/base/texts/translate';
import { useKycData } from '../../../kyc/kycSlice';
import { KycState, kycStateOf } from '../../identity/level/kycState';
import { SecurityRow } from '../rows/SecurityRow';

const texts = {
  [KycState.none]: 'kyc_state_none',
  [KycState.levelOne]: 'kyc_state_one',
  [KycState.review]: 'kyc_state_review',
  [KycState.failed]: 'kyc_state_failed',
  [KycState.levelTwo]: 'kyc_state_two',
} as const;

export const IdentityRow = () => {
  const st = useStr();
  const kycData = useKycData();
  const state = kycData && kycStateOf(kycData);
  return (
    <SecurityRow
      icon={BadgeCheck}
      title={st('account_secure_kyc_title')}
      value={state && st(texts[state])}
      isOn={state === KycState.levelTwo}
      onPress={() => navigate('KycResultPage')}
    />
  );
};
