import { useHasKyc } from '@/account/kyc/kycSlice';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { VButton, VButtonType } from '@/component/button/VButton';

/** Stands in an order button's place for those who have no money here yet. */
export const DepositButton = () => {
  const st = useStr();
  const isVerified = useHasKyc();
  return (
    <VButton
      block
      type={VButtonType.primary}
      text={st('futures_guide_deposit')}
      onPress={() => (isVerified ? navigate('Deposit') : navigate('AuthenticationAndRecharge'))}
    />
  );
};
