import { useLocale } from '@/base/texts/translate';
import { availableBalanceIn } from '@/futures/account/customAsset';
import { useCustomAssets } from '@/futures/account/futuresAccount';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { useBalancesFull } from '@/wallet/balances/fullBalance';
import { findCoin } from '@/wallet/balances/sections';
import { amountIfUnlisted, spotRowsOf } from '@/wallet/balances/spotRows';
import type { TransferAccountType } from './transfer';

/** Coins that the futures account accepts. */
export const transferableCoins = ['USDT', 'BTC', 'ETH', 'SOL', 'PAXG'];

/**
 * Amount of a coin that can be transferred from an account, as a decimal text. `BOT_ACCOUNT` is the spot account. `undefined`
 * while loading, "NaN" if the server omits it. The user can still send a typed amount then, as the server checks it, too.
 */
export const useTransferableAmount = (account: TransferAccountType, coin: string): string | undefined => {
  const isFromFutures = account === 'TRADER_ACCOUNT';
  // The last argument of both hooks turns them on: only the selected account is loaded.
  const snapshot = useBalancesFull(useLocale(), !isFromFutures);
  const futures = useCustomAssets(isFromFutures);
  const spot = spotRowsOf(snapshot);
  const freeInSpot = () =>
    spot ? (findCoin(spot, coin)?.free ?? amountIfUnlisted(snapshot)) : snapshot && Number.NaN;
  const free = isFromFutures ? futures && availableBalanceIn(futures, coin) : freeInSpot();
  return free === undefined ? undefined : NumberCommonUtils.effectiveDecimal(free, 8);
};
