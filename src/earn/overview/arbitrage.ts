import { map } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { readDayProfit } from '@/earn/records/profitLine';
import { earnService } from '@/earn/requests/olderService';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { Ticker } from '@/market/ticker/Ticker';
import { defineRecord, id, numberOrNaN, requireList, toNumberOrNaN } from '@/network/answer/fields';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { hosts, rawToken, sendQuery } from '@/network/request/requests';
import { type ArbitrageOrder, type CoinAmount, getFSCoinsTotalUSDT } from './property';

const [usdtBotType, coinBotType] = ['fsa', 'cm_fsa'];
/** Arbitrage bots pay profits in USDT or in the coin that they hold, and each of these coins has its own statistics. */
const orderTypeOf = (coin: string) => (coin === 'USDT' ? usdtBotType : coinBotType);

/** Coins in which running bots pay their profits. USDT and ETH are always listed. */
export const payoutCoinsOf = (orders: readonly ArbitrageOrder[] = []): string[] => [
  ...new Set([
    'USDT',
    'ETH',
    ...orders.flatMap(({ hm_order_type, base }) => (hm_order_type === coinBotType && base ? base : [])),
  ]),
];

const { ask: queryArbitrage } = earnService('arbitrage', 'FMHost');
const useIsShown = () => [useIsLogin(), usePageActive()].every(Boolean);

/** Daily profit of arbitrage bots in a coin. */
export const useArbitrageHistoryProfit = (days: number, payoutCoin: string) =>
  useQuery({
    key: ['earnHoldings', 'arbitrageLine', days, payoutCoin],
    queryFn: () =>
      queryArbitrage('profit_line/', { interval: `${days}day`, hm_order_type: orderTypeOf(payoutCoin) }).pipe(
        map((response) =>
          requireList(response, 'list')
            .filter(({ coin }) => coin === payoutCoin)
            .map(readDayProfit),
        ),
      ),
    enabled: useIsShown(),
  });

/** Returns "BTC" for "BTC.PERP" and "BTC.CMSWAP". */
const coinName = (swapBase: string) => SymbolDataProvider.getCoinDisplay(swapBase.split('.')[0] ?? swapBase);

const sumOf = (values: readonly unknown[]) => SafeDecimal.sum(0, ...values.map(toNumberOrNaN)).toNumber();

/** Investment in USDT, and today's profit in `payoutCoin`, of the running arbitrage bots that pay in this coin. */
export const useArbitrageWallet = (payoutCoin: string) =>
  useQuery({
    key: ['earnHoldings', 'arbitrageWallet', payoutCoin],
    queryFn: () =>
      queryArbitrage('wallet/', { hm_order_type: orderTypeOf(payoutCoin) }).pipe(
        map((response) => ({
          // Bots that pay in USDT can hold any coin, while the others pay in the coin that they hold.
          investment: sumOf(
            requireList(response, 'invest_list')
              .filter(({ swap_base }) => payoutCoin === 'USDT' || swap_base === `${payoutCoin}.CMSWAP`)
              .map(({ investment }) => investment),
          ),
          dayProfit: sumOf(
            requireList(response, 'day_profit_list')
              .filter(({ coin }) => coin === payoutCoin)
              .map(({ amounts }) => amounts),
          ),
        })),
      ),
    enabled: useIsShown(),
  });

const readInvestment = defineRecord({
  swap_base: id(),
  investment: numberOrNaN(),
  profit: numberOrNaN('amount'),
});

/** Investments and profits of running bots by coin, in USDT. `totalProfit` excludes losses, as shares are calculated from it. */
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

export const useArbitrageInvestment = () => useQuery({ ...arbitrageInvestment, enabled: useIsShown() });

/** Profits of each bot in USDT ("NaN" if unknown), and its share of `total`, the investment in all bots, as a fraction. */
export const arbitrageFinanceData = (
  orders: readonly ArbitrageOrder[],
  prices: ReadonlyMap<string, Pick<Ticker, 'latest'>>,
  total: Numeric,
) => {
  const toUsdt = (profits?: readonly CoinAmount[]) =>
    profits ? getFSCoinsTotalUSDT(profits, prices) : 'NaN';
  return orders.map((info) => ({
    info,
    // Profit from funding fees. `cur` excludes what was withdrawn, `all` includes it.
    curProfitTotal: toUsdt(info.cur_profit_list),
    allProfitTotal: toUsdt(info.all_profit_list),
    /** Total profit, including price changes and fees, as on the page of the bot. */
    pureProfitTotal: toUsdt(info.pure_profit_list),
    investShare: new SafeDecimal(total).lessThanOrEqualTo(0)
      ? 0
      : SafeDecimal.min(1, new SafeDecimal(orNaN(info.investment)).div(total)).toNumber(),
  }));
};
