import { $st } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { customAssets } from '@/futures/account/futuresAccount';
import { refetchAccount } from '@/futures/account/livePosition';
import { demoCurrencyLockKey, useApplyVirtualCoin } from '@/futures/trialFund/useApplyVirtualCoin';
import { VIRTUAL_CURRENCY } from '@/market/pair/virtualCurrency';
import { getSessionNumber } from '@/network/user/userChange';

/** The exchange grants demo money once: it accepts later requests, too, but users who have lost it all get nothing. */
export const reportDemoMoney = async (outcome: ChangeOutcome) => {
  const session = getSessionNumber();
  const isLoaded = outcome.status === 'accepted' && (await refetchAccount());
  if (session !== getSessionNumber()) return;
  const isEmpty = Number(customAssets.read()?.balanceMap[VIRTUAL_CURRENCY]?.assets ?? 0) <= 0;
  const text = $st(isEmpty ? 'transfer_no_assets' : 'futures_guide_practice_done');
  // Without the latest balance, it is unknown whether the user got any.
  reportOutcome(isLoaded ? text : undefined)(outcome);
};

/** Button that requests demo money. Replaces the transfer button for demo pairs, as demo money can't be transferred. */
export const useDemoMoney = () => {
  const { applyVirtualCoin } = useApplyVirtualCoin();
  const isBusy = useBusy(demoCurrencyLockKey);
  return {
    text: 'futures_guide_practise',
    isBusy,
    onPress: () => void applyVirtualCoin((outcome) => void reportDemoMoney(outcome)),
  } as const;
};
