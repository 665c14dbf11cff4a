import { useHasKyc } from '@/account/kyc/kycSlice';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { VButton, VButtonType } from '@/component/button/VButton';

/** The way to more money. The exchange has to know who sends it. */
export const useDeposit = () => {
  const isVerified = useHasKyc();
  return () => (isVerified ? navigate('Deposit') : navigate('AuthenticationAndRecharge'));
};

/** Stands in an order button's place for those who have no money here yet. */
export const DepositButton = () => {
  const st = useStr();
  return (
    <VButton block type={VButtonType.primary} text={st('futures_guide_deposit')} onPress={useDeposit()} />
  );
};
