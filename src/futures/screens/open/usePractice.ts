import { $st } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { tellEnd } from '@/change/tellEnd';
import { practiceInWork, useApplyVirtualCoin } from '@/futures/trialFund/useApplyVirtualCoin';

/** The way to money for practice. No other account holds any: the exchange gives it. */
export const usePractice = () => {
  const { applyVirtualCoin } = useApplyVirtualCoin();
  const isBusy = useBusy(practiceInWork);
  return {
    text: 'futures_guide_practise',
    isBusy,
    onPress: () => void applyVirtualCoin(tellEnd($st('futures_guide_practice_done'))),
  } as const;
};
