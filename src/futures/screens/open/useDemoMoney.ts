import { $st } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import { demoCurrencyLockKey, useApplyVirtualCoin } from '@/futures/trialFund/useApplyVirtualCoin';

/** Requests demo money. It can't be transferred from another account. */
export const useDemoMoney = () => {
  const { applyVirtualCoin } = useApplyVirtualCoin();
  const isBusy = useBusy(demoCurrencyLockKey);
  return {
    text: 'futures_guide_practise',
    isBusy,
    onPress: () => void applyVirtualCoin(reportOutcome($st('futures_guide_practice_done'))),
  } as const;
};
