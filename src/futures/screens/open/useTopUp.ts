import { useHasKyc } from '@/account/kyc/kycSlice';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { usePartOfUserValue } from '@/base/store/userValue';
import { type PlainMessageId, useLocale } from '@/base/texts/translate';
import { availableIn, isVirtualSymbol } from '@/futures/account/customAsset';
import { customAssets } from '@/futures/account/futuresAccount';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useBalancesFull } from '@/wallet/balances/fullBalance';
import { showDepositSheet } from '@/wallet/views/walletSheets';
import { usePractice } from './usePractice';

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
  const {
    total_in_usdt,
    bot_account,
    circuit_breaker_tag: late,
  } = useBalancesFull(useLocale(), needsTotal) ?? {};
  // What lies in the futures account already can't come from elsewhere.
  const total = bot_account?.total_in_usdt ?? total_in_usdt;
  // Most pushes of the account change nothing here.
  const hasNoFutures = usePartOfUserValue(
    customAssets,
    (asset) => asset !== undefined && Number(availableIn(asset, quote)) <= 0,
    isOneClick,
  );
  const practice = usePractice();
  const isVerified = useHasKyc();
  if (isVirtualSymbol(symbol)) return practice;
  // While an account answers late, a total of nothing means little.
  const isElsewhere = isOneClick ? !hasNoFutures : Number(total) !== 0 || Boolean(late?.length);
  // The exchange has to know who sends it money.
  if (!isElsewhere)
    return {
      text: 'word_deposit',
      onPress: () => (isVerified ? showDepositSheet('futures') : navigate('AuthenticationAndRecharge')),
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
