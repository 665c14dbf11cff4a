import { useLocale } from '@/base/texts/translate';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { TraderBalance } from '@/wallet/balances/balanceRows';
import { useBalancesFull } from '@/wallet/balances/fullBalance';
import { findCoin } from '@/wallet/balances/sections';
import { spotRowsOf, unlistedAmount } from '@/wallet/balances/spotRows';
import { useTraderBalances } from '@/wallet/balances/traderBalances';
import type { TransferAccountType } from './transfer';

/** The coins that the futures account takes. */
export const movableCoins = ['USDT', 'BTC', 'ETH', 'SOL', 'PAXG'];

const known = (figure: number) => (Number.isNaN(figure) ? 0 : figure);

/** What can leave: the balance without the margin and the losses of open positions. Their gains don't count before they are closed. */
const spareOf = ({ free, unrealizedProfit, debts, totalInitialMargin }: TraderBalance) => {
  const gain = new SafeDecimal(known(unrealizedProfit)).plus(known(debts));
  const spare = new SafeDecimal(free).plus(SafeDecimal.min(0, gain)).minus(known(totalInitialMargin));
  return SafeDecimal.max(0, spare).toFixed();
};

/**
 * How much of a coin can leave an account, as a decimal text; nothing until the servers have answered. "NaN" where they
 * didn't tell: that reads "--", but whoever types an amount can send it, as the servers know what is there.
 */
export const useMovable = (account: TransferAccountType, coin: string): string | undefined => {
  const isTrader = account === 'TRADER_ACCOUNT';
  const snapshot = useBalancesFull(useLocale(), !isTrader);
  const futures = useTraderBalances(isTrader);
  const spot = spotRowsOf(snapshot);
  const held = futures?.find(({ currency }) => currency === coin);
  const inSpot = () =>
    spot ? (findCoin(spot, coin)?.free ?? unlistedAmount(snapshot)) : snapshot && Number.NaN;
  const free = isTrader ? futures && (held ? spareOf(held) : 0) : inSpot();
  return free === undefined ? undefined : NumberCommonUtils.effectiveDecimal(free, 8);
};
