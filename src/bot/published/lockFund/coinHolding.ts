import type { BalanceChart } from '@/bot/detail/balanceChart';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SafeDecimal } from '@/network/number/SafeDecimal';

const changeOf = (currentAmount: number, initAmount: number, coin = '') => ({
  currentAmount,
  initAmount,
  coin,
  changed: new SafeDecimal(currentAmount).minus(initAmount).toNumber(),
});

/** What a grid holds of its two coins now, and held when it began; nothing for other bots. */
export const getCoinHoldingInfo = (order: ExchangeOrder) => {
  const grid = order.exchangeGridV4Order ?? order.exchangeGridV5Order;
  return (
    grid && {
      base: changeOf(grid.baseAmount, grid.open_base_amount, order.base),
      quote: changeOf(grid.quoteAmount, grid.open_quote_amount, order.quote),
      initBasePrice: grid.initPrice,
    }
  );
};

/** So many of a list, at even distances, its first and its last one included. */
export const getEvenlyDistributedData = <Item>(list: readonly Item[], count: number): readonly Item[] => {
  if (list.length <= count) return list;
  const step = (list.length - 1) / (count - 1);
  const wanted = new Set(Array.from({ length: count }, (_, i) => Math.round(i * step)));
  return list.filter((_, i) => wanted.has(i));
};

export interface HoldingShare {
  /** Seconds. */
  time: number;
  /** Which part of its worth a grid had in its base coin: 0.4 for 40%. */
  base: number;
}

/** How a grid's worth was spread over its two coins, where its chart tells that. */
export const holdingShares = (chart: BalanceChart | undefined): HoldingShare[] =>
  (chart?.sequence ?? []).flatMap(({ time_block: time, base_amount, quote_amount, price }) => {
    if (base_amount === null || quote_amount === null || !Number(price)) return [];
    const inBase = Number(base_amount) * Number(price);
    const whole = inBase + Number(quote_amount);
    return whole > 0 ? [{ time, base: inBase / whole }] : [];
  });
