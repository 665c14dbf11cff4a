import { map } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { earnService } from '@/earn/requests/olderService';
import { getUserStakingProfitSum } from '@/earn/requests/records';
import { StakingModuleTag } from '@/earn/terms';
import {
  decimalTextField,
  definePartialRecord,
  defineRecord,
  id,
  list,
  nested,
  optional,
  requireList,
  text,
} from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { startOfDay } from '@/network/date/days';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { readCoinAmount, useTotals } from './coinTotals';

// The user's "property" in earn products, as the server calls it: investments and profits by kind of product, for the overview
// page.

const profits = optional(list(readCoinAmount));

/** A running arbitrage bot. */
const readArbitrage = definePartialRecord({
  hm_order_id: text(),
  hm_order_type: text(),
  base: text(),
  quote: text(),
  /** In USDT. */
  investment: decimalTextField(),
  /** Funding payments, from which the bot earns, that haven't been withdrawn. */
  cur_profit_list: profits,
  /** All funding payments. */
  all_profit_list: profits,
  /** Total profit, including price changes and fees. */
  pure_profit_list: profits,
});
export type ArbitrageBot = Partial<ReturnType<typeof readArbitrage>>;

/** Savings, which field names call "lending", and dual investments, which they call "structured". */
const readProperty = definePartialRecord({
  lending_coins: list(
    definePartialRecord({
      coin: id(),
      total: decimalTextField(),
      /** Interest that hasn't been claimed. */
      cur_interest: decimalTextField(),
      /** All interest that was paid so far. */
      accrue: optional(nested(defineRecord({ coin: id(), amount: decimalTextField() }))),
    }),
  ),
  /** Coins in dual investments. */
  structured_balance: list(
    defineRecord({ coin: id(), free: decimalTextField(), frozen: decimalTextField() }),
  ),
});
export type FinanceProperty = Partial<ReturnType<typeof readProperty>> & {
  arbitrage_orders?: readonly ArbitrageBot[];
};

/** Shares the key prefix of holdings, so that transactions refetch it, too. */
export const financeProperty: ServerQuery<FinanceProperty> = {
  key: ['earnHoldings', 'property'],
  queryFn: () =>
    earnService('statistic', 'FMHost')
      .ask('property/')
      .pipe(
        map((response) => ({
          ...readProperty(response),
          arbitrage_orders: requireList(response, 'arbitrage_orders').map(readArbitrage),
        })),
      ),
};

export const useFSPropertyData = () =>
  // A list instead of `&&`, which would call the second hook only for signed-in users.
  useQuery({ ...financeProperty, enabled: [useIsLogin(), usePageActive()].every(Boolean) });

/**
 * Investments and profits by kind of product, and the coins whose prices are needed for totals. Profits are named after the fields
 * above: `arbitrageCurProfit` contains `cur_profit_list`.
 */
export const transformFSProperty = ({
  arbitrage_orders: orders = [],
  lending_coins: savings = [],
  structured_balance: duals = [],
}: FinanceProperty) => {
  const profitsIn = (name: 'cur_profit_list' | 'all_profit_list' | 'pure_profit_list') =>
    orders.flatMap((order) => order[name] ?? []);
  const arbitrageCurProfit = profitsIn('cur_profit_list');
  const arbitrageAllProfit = profitsIn('all_profit_list');
  const arbitragePureProfit = profitsIn('pure_profit_list');
  const coins = [
    ...arbitrageCurProfit,
    ...arbitrageAllProfit,
    ...arbitragePureProfit,
    ...savings.flatMap(({ coin, accrue }) => [{ coin }, ...(accrue ? [accrue] : [])]),
    ...duals,
  ].map(({ coin }) => coin);
  return {
    coins: [...new Set(coins)].filter((coin) => coin !== 'USDT'),
    arbitrageInvest: SafeDecimal.sum(0, ...orders.map(({ investment }) => orNaN(investment))).toFixed(),
    arbitrageCurProfit,
    arbitrageAllProfit,
    arbitragePureProfit,
    lendingInvest: savings.map(({ coin, total }) => ({ coin, amounts: total })),
    lendingCurProfit: savings.map(({ coin, cur_interest }) => ({ coin, amounts: cur_interest })),
    lendingAccrueProfit: savings.flatMap(({ accrue }) =>
      accrue ? [{ coin: accrue.coin, amounts: accrue.amount }] : [],
    ),
    structuredInvest: duals.map(({ coin, free, frozen }) => ({
      coin,
      amounts: new SafeDecimal(free).plus(frozen).toFixed(),
    })),
  };
};

/** Today's profit of staked ETH. */
const useStakingToday = (isActive: boolean) => {
  const midnight = startOfDay(now());
  return useQuery({
    key: ['earnRecords', 'stakingToday', midnight],
    queryFn: () =>
      // '': of all products.
      getUserStakingProfitSum('ETH', '', midnight, startOfDay(midnight, 1) - 1, StakingModuleTag.staking),
    enabled: isActive,
  }).data;
};

/**
 * Whether the total interest that was paid on the user's savings (`accrue`) is known. The server can omit it for some coins: they
 * count as 0 if they have no unclaimed interest (`cur_interest`) either. Otherwise, or if it is missing for all coins, the total
 * is unknown.
 */
const isSavingsProfitKnown = ({ lending_coins: savings = [] }: FinanceProperty): boolean => {
  if (!savings.length) return true;
  if (!savings.some(({ accrue }) => accrue)) return false;
  return savings.every(({ accrue, cur_interest }) => accrue || Number(cur_interest) === 0);
};

/** All totals in USDT. Undefined while the property is loading. */
export const useFSTotalInvestProfitAndTickers = (property: FinanceProperty | undefined) => {
  const isActive = [usePageActive(), property !== undefined].every(Boolean);
  const { coins, arbitrageInvest, ...lists } = transformFSProperty(property ?? {});
  // ETH is the coin of the staking profit.
  const { prices, totalOf } = useTotals([...coins, 'ETH'], isActive);
  const stakingProfit = useStakingToday(isActive);
  if (!property) return undefined;
  return {
    tickerMap: prices,
    arbitrageInvestSum: arbitrageInvest,
    arbitrageCurProfitSum: totalOf(lists.arbitrageCurProfit),
    arbitrageAllProfitSum: totalOf(lists.arbitrageAllProfit),
    arbitragePureProfitSum: totalOf(lists.arbitragePureProfit),
    lendingInvestSum: totalOf(lists.lendingInvest),
    lendingCurProfitSum: totalOf(lists.lendingCurProfit),
    lendingAccrueProfitSum: isSavingsProfitKnown(property) ? totalOf(lists.lendingAccrueProfit) : undefined,
    lendingAccrueProfit: lists.lendingAccrueProfit,
    structuredInvestSum: totalOf(lists.structuredInvest),
    /** Only of today. */
    stakingProfitSum:
      stakingProfit && totalOf([{ coin: stakingProfit.coin || 'ETH', amounts: stakingProfit.amount }]),
  };
};
