import { useLocale } from '@/base/texts/translate';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { useQuery } from '@/network/query/useQuery';
import { AssetAPILib } from '../balances/AssetAPILib';
import { spotRowsOf } from '../balances/BalanceProvider';
import { useBalancesFull } from '../balances/fullBalance';
import type { TransferAccountType } from './transfer';

/** The coins that the futures account takes. */
export const movableCoins = ['USDT', 'BTC', 'ETH', 'SOL', 'PAXG'] as const;

const futuresBalances = {
  key: ['wallet', 'balances', 'futures'],
  ask: () => AssetAPILib.getBalanceV2$(),
};

/** How much of a coin can leave an account, as a decimal text; nothing until it is known. */
export const useMovable = (account: TransferAccountType, coin: string): string | undefined => {
  const isTrader = account === 'TRADER_ACCOUNT';
  const snapshot = useBalancesFull(useLocale());
  const { data } = useQuery({ ...futuresBalances, pollEvery: 5000, enabled: isTrader });
  const free = isTrader
    ? data && (data.traderAccount.find(({ currency }) => currency === coin)?.free ?? 0)
    : snapshot && (spotRowsOf(snapshot).find((row) => row.coin === coin)?.free ?? 0);
  return free === undefined ? undefined : NumberCommonUtils.effectiveDecimal(free, 8);
};
