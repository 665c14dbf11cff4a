import { $st } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import { practiceLockKey, useApplyVirtualCoin } from '@/futures/trialFund/useApplyVirtualCoin';

/** The way to money for practice. No other account holds any: the exchange gives it. */
export const usePractice = () => {
  const { applyVirtualCoin } = useApplyVirtualCoin();
  const isBusy = useBusy(practiceLockKey);
  return {
    text: 'futures_guide_practise',
    isBusy,
    onPress: () => void applyVirtualCoin(reportOutcome($st('futures_guide_practice_done'))),
  } as const;
};
