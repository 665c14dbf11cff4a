import { $st } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import { demoCurrencyLockKey, useApplyVirtualCoin } from '@/futures/trialFund/useApplyVirtualCoin';

/** Button that requests demo money, for pairs that are traded with it. Other accounts have none to transfer. */
export const useDemoMoney = () => {
  const { applyVirtualCoin } = useApplyVirtualCoin();
  const isBusy = useBusy(demoCurrencyLockKey);
  return {
    text: 'futures_guide_practise',
    isBusy,
    onPress: () => void applyVirtualCoin(reportOutcome($st('futures_guide_practice_done'))),
  } as const;
};
