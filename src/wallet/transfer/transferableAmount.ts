import { accountInfo } from '@/account/state/accountInfo';
import { useSlice } from '@/base/store/useSlice';
import { useLocale } from '@/base/texts/translate';
import { availableBalanceIn, crossPositionsIn } from '@/futures/account/customAsset';
import { useCustomAssets } from '@/futures/account/futuresAccount';
import { useFuturesTrialBalance } from '@/futures/trialFund/trialBalance';
import { second } from '@/network/clock/spans';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { CoinRow, FullBalanceSnapshot } from '@/wallet/balances/balanceRecords';
import { findCoin } from '@/wallet/balances/displayRows';
import { useBalancesFull } from '@/wallet/balances/fullBalance';
import { amountIfUnlisted, spotRowsOf } from '@/wallet/balances/spotRows';
import type { TransferAccountType } from './transfer';

/** Coins that the futures account accepts. */
export const transferableCoins = ['USDT', 'BTC', 'ETH', 'SOL', 'PAXG'];

/**
 * Whether an account is the futures account, and open. Before it is opened, coins can arrive there, too, but only the balances
 * contain them, and none is used as margin.
 */
const useIsOpenFuturesAccount = (account: TransferAccountType): boolean => {
  const isUnopened = useSlice(accountInfo).isEnableManualAccount === false;
  return account === 'TRADER_ACCOUNT' && !isUnopened;
};

/** Whether a coin of this account is the shared margin of open positions. */
export const useIsSharedMargin = (account: TransferAccountType, coin: string): boolean => {
  const isOpenFutures = useIsOpenFuturesAccount(account);
  const futures = useCustomAssets(isOpenFutures);
  // `useCustomAssets(false)` loads nothing, but can still return the account from an earlier use.
  if (!isOpenFutures || !futures) return false;
  const { positions, assets_margin_mode } = futures;
  return assets_margin_mode === 'MULTI'
    ? positions.some(({ isolated_mode }) => isolated_mode === 'CROSS')
    : crossPositionsIn(positions, coin).length > 0;
};

/** `NaN` if the server omits the spot account. */
const freeInSpot = (snapshot: FullBalanceSnapshot, coin: string): Numeric => {
  const spot = spotRowsOf(snapshot);
  if (!spot) return Number.NaN;
  // A missing coin counts as 0, or as `NaN` if the server sent only a part of the list.
  return findCoin(spot, coin)?.free ?? amountIfUnlisted(snapshot);
};

/** Coins that arrived before the futures account was opened. All of them can be transferred. */
const inUnopenedFutures = ({ trader_account }: FullBalanceSnapshot, coin: string): Numeric => {
  const rows = trader_account?.detail?.flatMap(({ list = [] }) => list as CoinRow[]);
  return rows ? (findCoin(rows, coin)?.assets ?? 0) : Number.NaN;
};

/**
 * Amount of a coin that can be transferred from an account, as a decimal text. `BOT_ACCOUNT` is the spot account. `undefined`
 * while loading, "NaN" if the server omits it. The user can still send a typed amount then, as the server checks it, too.
 */
export const useTransferableAmount = (account: TransferAccountType, coin: string): string | undefined => {
  const isOpenFutures = useIsOpenFuturesAccount(account);
  // The open futures account has its own source, the snapshot contains all others. The last argument of both hooks turns them on.
  const snapshot = useBalancesFull(useLocale(), !isOpenFutures);
  const futures = useCustomAssets(isOpenFutures);
  const { transferable } = useFuturesTrialBalance(coin, {
    enabled: isOpenFutures,
    // The interval of the futures account.
    refetchInterval: 10 * second,
  });
  const freeInOpenFutures = () => {
    const available = futures && availableBalanceIn(futures, coin);
    // Servers may count trial funds as available, which can't be transferred.
    return transferable && Number(transferable) < Number(available) ? transferable : available;
  };
  const findAmount = () => {
    if (isOpenFutures) return freeInOpenFutures();
    if (!snapshot) return undefined;
    return account === 'TRADER_ACCOUNT' ? inUnopenedFutures(snapshot, coin) : freeInSpot(snapshot, coin);
  };
  const amount = findAmount();
  return amount === undefined ? undefined : NumberCommonUtils.effectiveDecimal(amount, 8);
};
