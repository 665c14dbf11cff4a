import type { BalanceChart } from '@/bot/detail/balanceChart';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridSinceV4 } from '@/bot/read/newerGrids';
import { SafeDecimal } from '@/network/number/SafeDecimal';

const changeOf = (currentAmount: number, initAmount: number, coin = '') => ({
  currentAmount,
  initAmount,
  coin,
  changed: new SafeDecimal(currentAmount).minus(initAmount).toNumber(),
});

/** Current and initial balance of both coins in a grid. Undefined for other bots. */
export const getCoinHoldingInfo = (order: ExchangeOrder) => {
  const grid = gridSinceV4(order);
  return (
    grid && {
      base: changeOf(grid.baseAmount, grid.open_base_amount, order.base),
      quote: changeOf(grid.quoteAmount, grid.open_quote_amount, order.quote),
      initBasePrice: grid.initPrice,
    }
  );
};

/** Selects `count` items at equal distances, including the first and last one. `count` must be 2 or more. */
export const getEvenlyDistributedData = <Item>(list: readonly Item[], count: number): readonly Item[] => {
  if (list.length <= count) return list;
  const step = (list.length - 1) / (count - 1);
  const selectedIndexes = new Set(Array.from({ length: count }, (_, i) => Math.round(i * step)));
  return list.filter((_, i) => selectedIndexes.has(i));
};

export interface HoldingShare {
  /** Seconds. */
  time: number;
  /** Fraction of the grid's value in the base coin: 0.4 is 40%. */
  base: number;
}

/** Distribution of a grid's value between its two coins over time. Points without amounts are skipped. */
export const holdingShares = (chart: BalanceChart | undefined): HoldingShare[] =>
  (chart?.sequence ?? []).flatMap(({ time_block: time, base_amount, quote_amount, price }) => {
    if (base_amount === null || quote_amount === null || !Number(price)) return [];
    const baseValue = Number(base_amount) * Number(price);
    const totalValue = baseValue + Number(quote_amount);
    return totalValue > 0 ? [{ time, base: baseValue / totalValue }] : [];
  });
