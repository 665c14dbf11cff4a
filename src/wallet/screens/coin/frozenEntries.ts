import type { PlainMessageId } from '@/base/texts/translate';
import { holdingName } from '@/bot/kinds/holdingNames';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { CoinRow } from '@/wallet/balances/balanceRecords';
import { frozenParts } from '@/wallet/balances/frozenParts';
import type { StrategyBalance } from '@/wallet/balances/strategyBalances';

/** A frozen part of a coin's balance. */
export interface FrozenEntry {
  /** Bot id, or the name of the balance field. */
  id: string;
  reason: PlainMessageId;
  /** Coins of the bot, such as "BTC/USDT", or the coin of the balance. */
  symbol: string;
  frozen: string;
}

const nameOf = SymbolDataProvider.getCoinDisplay;

/** Coins of a bot, such as "BTC/USDT". USDT is left out if there are several others, as in "BTC/ETH". */
const symbolOf = ({ balances }: StrategyBalance) => {
  const coins = balances.map(({ coin }) => coin);
  const otherCoins = coins.filter((coin) => coin !== 'USDT');
  const displayedCoins = () => {
    if (!otherCoins.length) return coins;
    return otherCoins.length === 1 ? [...otherCoins, 'USDT'] : otherCoins;
  };
  return displayedCoins().map(nameOf).join('/');
};

/** Frozen parts of a coin's balance: first those in bots, then those in orders and transfers of the spot account. */
export const frozenEntries = (
  coin: string,
  row?: CoinRow,
  strategies: StrategyBalance[] = [],
): FrozenEntry[] => {
  const inBots = strategies.flatMap((strategy) => {
    const coinBalance = strategy.balances.find((balance) => balance.coin === coin);
    // All coins in a bot count as frozen, including its free ones.
    const frozen = coinBalance && new SafeDecimal(coinBalance.free).plus(coinBalance.frozen);
    if (!frozen?.greaterThan(0)) return [];
    return {
      id: String(strategy.strategyId),
      reason: holdingName(strategy.strategyTag),
      symbol: symbolOf(strategy),
      frozen: frozen.toFixed(),
    };
  });
  const inSpot = frozenParts(row).map(({ key, ...part }) => ({ id: key, ...part, symbol: nameOf(coin) }));
  return [...inBots, ...inSpot];
};
