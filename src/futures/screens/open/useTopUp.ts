import { useHasKyc } from '@/account/kyc/kycSlice';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { usePartOfUserValue } from '@/base/store/userValue';
import { type PlainMessageId, useLocale } from '@/base/texts/translate';
import { availableBalanceIn, isVirtualSymbol } from '@/futures/account/customAsset';
import { customAssets } from '@/futures/account/futuresAccount';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useBalancePolling } from '@/wallet/balances/balancePace';
import type { FullBalanceSnapshot } from '@/wallet/balances/balanceRecords';
import { fullBalanceOf } from '@/wallet/balances/fullBalance';
import { showDepositSheet } from '@/wallet/views/walletSheets';
import { useDemoMoney } from './useDemoMoney';

export interface TopUp {
  text: PlainMessageId;
  /** Text above the button. */
  why?: PlainMessageId;
  isBusy?: boolean;
  onPress: () => void;
}

/** Whether the spot account may have money for a transfer. A total of 0 isn't reliable while the data of an account is missing. */
const mayHaveSpotMoney = (balances?: FullBalanceSnapshot) => {
  // `bot_account` is the spot account, which bots use, too. If its total is unknown, that of all accounts counts.
  const total = balances?.bot_account?.total_in_usdt ?? balances?.total_in_usdt;
  return Number(total) !== 0 || Boolean(balances?.circuit_breaker_tag?.length);
};

/**
 * Returns the quickest way to add funds for a pair: a request for demo money, a transfer between the user's accounts, or a
 * deposit. One-click positions are paid from the spot account, so the transfer takes money from the futures account. For manual
 * orders, it is the other way round.
 */
export const useTopUp = ({ symbol, quote }: ExchangeSymbol, { isOneClick = false } = {}): TopUp => {
  const needsTotal = usePageActive() && !isOneClick && !isVirtualSymbol(symbol);
  // The total is only compared with 0, so it is requested after changes, not with each price.
  useBalancePolling('afterChanges', needsTotal);
  const canTransferFromSpot = usePartOfUserValue(fullBalanceOf(useLocale()), mayHaveSpotMoney, needsTotal);
  // Selects a single value, as most updates of the account don't change it.
  const isFuturesAccountEmpty = usePartOfUserValue(
    customAssets,
    (asset) => asset !== undefined && Number(availableBalanceIn(asset, quote)) <= 0,
    isOneClick,
  );
  const demoMoney = useDemoMoney();
  const isVerified = useHasKyc();
  if (isVirtualSymbol(symbol)) return demoMoney;
  // Offer a transfer unless the source is known to be empty.
  const canTransfer = isOneClick ? !isFuturesAccountEmpty : canTransferFromSpot;
  if (!canTransfer)
    return {
      text: 'word_deposit',
      onPress: () => {
        // Deposits require identity verification, unless the user is exempt.
        if (!isVerified) return navigate('AuthenticationAndRecharge');
        // "futures" names this page for analytics, not the account that gets the deposit.
        return showDepositSheet('futures');
      },
    };
  return {
    text: 'transfer_button_title',
    why: isOneClick ? undefined : 'transfer_no_assets',
    onPress: () =>
      navigate('FutureAccountCoinTransfer', {
        coin: quote,
        // The futures account. By default, the transfer goes to it.
        from: isOneClick ? 'TRADER_ACCOUNT' : undefined,
        // Returns to the order form after the transfer.
        isOnTheWay: true,
      }),
  };
};
