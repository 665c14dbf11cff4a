import { useLocale } from '@/base/texts/translate';
import { availableIn } from '@/futures/account/customAsset';
import { useCustomAssets } from '@/futures/account/futuresAccount';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { useBalancesFull } from '@/wallet/balances/fullBalance';
import { findCoin } from '@/wallet/balances/sections';
import { spotRowsOf, unlistedAmount } from '@/wallet/balances/spotRows';
import type { TransferAccountType } from './transfer';

/** The coins that the futures account takes. */
export const movableCoins = ['USDT', 'BTC', 'ETH', 'SOL', 'PAXG'];

/**
 * How much of a coin can leave an account, as a decimal text; nothing until the servers have answered. "NaN" where they
 * didn't tell: that reads "--", but whoever types an amount can send it, as the servers know what is there.
 */
export const useTransferableAmount = (account: TransferAccountType, coin: string): string | undefined => {
  const isTrader = account === 'TRADER_ACCOUNT';
  const snapshot = useBalancesFull(useLocale(), !isTrader);
  const futures = useCustomAssets(isTrader);
  const spot = spotRowsOf(snapshot);
  const inSpot = () =>
    spot ? (findCoin(spot, coin)?.free ?? unlistedAmount(snapshot)) : snapshot && Number.NaN;
  const free = isTrader ? futures && availableIn(futures, coin) : inSpot();
  return free === undefined ? undefined : NumberCommonUtils.effectiveDecimal(free, 8);
};
