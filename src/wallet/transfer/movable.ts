import { useLocale } from '@/base/texts/translate';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { useTraderBalances } from '../balances/traderBalances';
import { spotRowsOf } from '../balances/spotRows';
import { useBalancesFull } from '../balances/fullBalance';
import { findCoin } from '../balances/sections';
import type { TransferAccountType } from './transfer';

/** The coins that the futures account takes. */
export const movableCoins = ['USDT', 'BTC', 'ETH', 'SOL', 'PAXG'];

/** How much of a coin can leave an account, as a decimal text; nothing until it is known. */
export const useMovable = (account: TransferAccountType, coin: string): string | undefined => {
  const isTrader = account === 'TRADER_ACCOUNT';
  const snapshot = useBalancesFull(useLocale(), !isTrader);
  const futures = useTraderBalances(isTrader);
  const spot = spotRowsOf(snapshot);
  const free = isTrader
    ? futures && (futures.find(({ currency }) => currency === coin)?.free ?? 0)
    : spot && (findCoin(spot, coin)?.free ?? 0);
  return free === undefined || Number.isNaN(Number(free))
    ? undefined
    : NumberCommonUtils.effectiveDecimal(free, 8);
};
