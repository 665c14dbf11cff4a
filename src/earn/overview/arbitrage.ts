import { forkJoin, map } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { readDayProfit } from '@/earn/records/profitLine';
import { earnService } from '@/earn/requests/olderService';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { defineRecord, id, numberOrNaN, requireList, toNumberOrNaN } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { hosts, rawToken, sendQuery } from '@/network/request/requests';
import type { ArbitrageBot } from './property';

// Profits and investments of the user's arbitrage bots, which hold a coin and short its perpetual to earn funding fees. This file
// sums them up for several bots: by the coin in which they pay their profits, and by the coin that they hold.

/**
 * Types of bots by the coin in which they pay their profits, which is that in which their perpetual is settled. Only coin-margined
 * perpetuals are settled in the base coin.
 */
const botTypes = { payingQuoteCoin: 'fsa', payingBaseCoin: 'cm_fsa' };

const payoutCoinOf = ({ hm_order_type, base, quote }: ArbitrageBot) =>
  hm_order_type === botTypes.payingBaseCoin ? base : quote;

/** Types of bots that can pay their profits in a coin. */
const botTypesPaying = (payoutCoin: string): string[] =>
  // USDT is never the base coin of a pair.
  payoutCoin === 'USDT' ? [botTypes.payingQuoteCoin] : [botTypes.payingQuoteCoin, botTypes.payingBaseCoin];

/** Coins in which running bots pay their profits. USDT and ETH are always listed. */
export const payoutCoinsOf = (bots: readonly ArbitrageBot[] = []): string[] => [
  ...new Set(['USDT', 'ETH', ...bots.flatMap((bot) => payoutCoinOf(bot) || [])]),
];

const sumOf = (values: readonly unknown[]) => SafeDecimal.sum(0, ...values.map(toNumberOrNaN)).toNumber();

/** Investment in USDT of the running bots that pay in `payoutCoin`. */
export const investmentOfBotsPayingIn = (payoutCoin: string, bots: readonly ArbitrageBot[]): number =>
  sumOf(bots.filter((bot) => payoutCoinOf(bot) === payoutCoin).map(({ investment }) => investment));

const { ask: queryArbitrage } = earnService('arbitrage', 'FMHost');
/** Whether to load the data: for signed-in users, while the page is visible. */
const useIsEnabled = () => {
  const isSignedIn = useIsLogin();
  const isPageActive = usePageActive();
  return isSignedIn && isPageActive;
};

/** Profits in a coin. Each type of bot has its own statistics. */
const queryProfits = (payoutCoin: string, path: string, list: string, query = {}) =>
  forkJoin(
    botTypesPaying(payoutCoin).map((hm_order_type) =>
      queryArbitrage(path, { ...query, hm_order_type }).pipe(
        map((response) => requireList(response, list).filter(({ coin }) => coin === payoutCoin)),
      ),
    ),
  ).pipe(map((lists) => lists.flat()));

/** Daily profit of arbitrage bots in a coin. */
export const useArbitrageHistoryProfit = (dayCount: number, payoutCoin: string) =>
  useQuery({
    key: ['earnHoldings', 'arbitrageLine', dayCount, payoutCoin],
    queryFn: () =>
      queryProfits(payoutCoin, 'profit_line/', 'list', { interval: `${dayCount}day` }).pipe(
        map((rows) => {
          const points = rows.map(readDayProfit);
          const days = [...new Set(points.map(({ timestamp }) => timestamp))].toSorted((a, b) => a - b);
          return days.map((timestamp) => ({
            timestamp,
            pnl: sumOf(points.filter((point) => point.timestamp === timestamp).map(({ pnl }) => pnl)),
          }));
        }),
      ),
    enabled: useIsEnabled(),
  });

/** Returns "BTC" for "BTC.PERP" and "BTC.CMSWAP". */
const coinName = (swapBase: string) => SymbolDataProvider.getCoinDisplay(swapBase.split('.')[0] ?? swapBase);

/** Today's profit of the running arbitrage bots in a coin. "Wallet" is the name of the server's request. */
export const useArbitrageWallet = (payoutCoin: string) =>
  useQuery({
    key: ['earnHoldings', 'arbitrageWallet', payoutCoin],
    queryFn: () =>
      queryProfits(payoutCoin, 'wallet/', 'day_profit_list').pipe(
        // In an object, as the profit can be `NaN`. `useQuery` renders again when its data has changed, and a plain `NaN` never
        // equals itself, so it would render endlessly.
        map((rows) => ({ dayProfit: sumOf(rows.map(({ amounts }) => amounts)) })),
      ),
    enabled: useIsEnabled(),
  });

const readInvestment = defineRecord({
  swap_base: id(),
  investment: numberOrNaN(),
  profit: numberOrNaN('amount'),
});

/**
 * Investments and total profits of running bots by the coin that they hold, in USDT. `totalProfit` excludes losses, as shares are
 * calculated from it.
 */
export const toInvestment = (rows: readonly ReturnType<typeof readInvestment>[]) => {
  const coins = rows.map(({ swap_base, ...amounts }) => ({ base: coinName(swap_base), ...amounts }));
  return {
    total: sumOf(rows.map(({ investment }) => investment)),
    totalProfit: sumOf(coins.map(({ profit }) => profit).filter((profit) => profit > 0)),
    details: coins.map(({ base, investment }) => ({ base, investment })),
    profitDetails: coins.map(({ base, profit }) => ({ base, profit })),
    investCoinList: coins.map(({ base }) => base),
  };
};

export const arbitrageInvestment: ServerQuery<ReturnType<typeof toInvestment>> = {
  key: ['earnHoldings', 'arbitrageShares'],
  queryFn: () =>
    sendQuery(
      `${hosts().tradeServiceHost}/orders/statistical/arbitrage_investment_proportion/`,
      {},
      rawToken,
    ).pipe(map((rows) => toInvestment(requireList(rows).map(readInvestment)))),
};

export const useArbitrageInvestment = () => useQuery({ ...arbitrageInvestment, enabled: useIsEnabled() });
