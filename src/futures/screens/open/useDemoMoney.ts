import { $st } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import { demoCurrencyLockKey, useApplyVirtualCoin } from '@/futures/trialFund/useApplyVirtualCoin';

/** Button that requests demo money. Replaces the transfer button for demo pairs, as demo money can't be transferred. */
export const useDemoMoney = () => {
  const { applyVirtualCoin } = useApplyVirtualCoin();
  const isBusy = useBusy(demoCurrencyLockKey);
  return {
    text: 'futures_guide_practise',
    isBusy,
    onPress: () => void applyVirtualCoin(reportOutcome($st('futures_guide_practice_done'))),
  } as const;
};
