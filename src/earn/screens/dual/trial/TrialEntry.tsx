import Gift from 'lucide-react-native/icons/gift';
import { useIsLogin } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { IconRow } from '@/component/row/IconRow';
import { availableTrialMoney, useFetchShowActivity as useTrialAccess } from '@/earn/dual/trial/trialFund';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useQuery } from '@/network/query/useQuery';

/** Link to the trial money, if it is available to the user. */
export const TrialEntry = () => {
  const { st, amountText } = useDualTexts();
  const { data } = useQuery({ ...availableTrialMoney, enabled: useIsLogin() });
  // `isWhiteRegion` is false if the user's region has no trial money. Both are undefined while loading.
  const { isWhiteRegion, isUsedTrialFund } = useTrialAccess();
  const trialMoney = data?.trialMoney;
  if (!trialMoney || isWhiteRegion === false || isUsedTrialFund) return null;
  return (
    <IconRow
      icon={Gift}
      title={st('dual_trial_entry', { amount: amountText(trialMoney.invest_amount, trialMoney.coin) })}
      onPress={() => navigate('DCFMTrialFundPage', { from: 'fromDualPage' })}
    />
  );
};
