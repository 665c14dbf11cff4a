import { useHasKyc } from '@/account/kyc/kycSlice';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { $st, type PlainMessageId, useLocale } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { tellEnd } from '@/change/tellEnd';
import { isVirtualSymbol } from '@/futures/account/customAsset';
import { useFuturesBalance } from '@/futures/account/futuresAccount';
import { practiceInWork, useApplyVirtualCoin } from '@/futures/trialFund/useApplyVirtualCoin';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useBalancesFull } from '@/wallet/balances/fullBalance';

export interface TopUp {
  text: PlainMessageId;
  why?: PlainMessageId;
  isBusy?: boolean;
  onPress: () => void;
}

/**
 * The nearest way to money for a pair: that for practice is asked for, and all other comes from the user's other account, or
 * from outside. One-click positions are paid from the spot account, the rest from that of futures.
 */
export const useTopUp = ({ symbol, quote }: ExchangeSymbol, isOneClick = false): TopUp => {
  const needsTotal = usePageActive() && !isOneClick && !isVirtualSymbol(symbol);
  const { total_in_usdt: total, circuit_breaker_tag: late } = useBalancesFull(useLocale(), needsTotal) ?? {};
  const ofFutures = useFuturesBalance(quote, isOneClick)?.available;
  const { applyVirtualCoin } = useApplyVirtualCoin();
  const isApplying = useBusy(practiceInWork);
  const isVerified = useHasKyc();
  if (isVirtualSymbol(symbol))
    return {
      text: 'futures_guide_practise',
      isBusy: isApplying,
      onPress: () => void applyVirtualCoin(tellEnd($st('futures_guide_practice_done'))),
    };
  // While an account answers late, a total of nothing means little.
  const isElsewhere = isOneClick ? Number(ofFutures ?? 0) > 0 : Number(total) !== 0 || Boolean(late?.length);
  // The exchange has to know who sends it money.
  if (!isElsewhere)
    return {
      text: 'word_deposit',
      onPress: () => (isVerified ? navigate('Deposit') : navigate('AuthenticationAndRecharge')),
    };
  return {
    text: 'transfer_button_title',
    why: isOneClick ? undefined : 'transfer_no_assets',
    onPress: () =>
      navigate('FutureAccountCoinTransfer', {
        coin: quote,
        from: isOneClick ? 'TRADER_ACCOUNT' : undefined,
        isOnTheWay: true,
      }),
  };
};
