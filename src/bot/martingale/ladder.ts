import { ExchangeOrderType, GridFuturesTrend } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import { ExchangeOrderSide, MartingalePriceScaleType } from '@/bot/terms';
import { type Data, numberOf, toNumberOrNaN } from '@/network/answer/fields';
import { named } from '@/network/named';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { MartingaleVolumeScaleDefault } from './minimum';
import type { MartingaleForm } from './request';

export const MTGFuturesDirection = named('up', 'down', 'middle', 'done', 'curPrice');

/** A row of the ladder in which the orders of a round stand by their price. */
export interface LadderRow {
  price: number;
  done: boolean;
  side?: ExchangeOrderSide;
  type?: ExchangeOrderType;
  /** In the base coin, and its worth. */
  amount?: number;
  filled_value?: number;
  /** What the position has cost on average, with this order in it. */
  avgDealPrice?: number;
  direction?: keyof typeof MTGFuturesDirection;
}

/** The orders that a round would place, as a server or `plannedOrders` works them out. */
export const previewRows = (preview_orders: readonly Data[], trend: string): LadderRow[] =>
  preview_orders
    .map((order) => ({
      done: false,
      side: trend === GridFuturesTrend.long ? ExchangeOrderSide.buy : ExchangeOrderSide.sell,
      type: ExchangeOrderType.futures_martingale,
      price: toNumberOrNaN(order.open_price),
      amount: toNumberOrNaN(order.base_amount),
      avgDealPrice: toNumberOrNaN(order.average_price),
      filled_value: toNumberOrNaN(order.quote_amount),
    }))
    .toSorted((a, b) => b.price - a.price);

interface Around {
  from: 'preview' | 'detail';
  currentPrice?: Numeric;
  estimateLiquidationPrice?: Numeric;
}

/** The whole ladder, the highest price first. A row without an amount is the price now, or the one of a liquidation. */
export const ladderRows = (orders: readonly LadderRow[], around: Around): LadderRow[] => {
  const { from, currentPrice, estimateLiquidationPrice } = around;
  const rows = [...orders];
  if (from === 'detail')
    rows.push({ price: toNumberOrNaN(currentPrice), done: false, direction: 'curPrice' });
  if (isPositive(estimateLiquidationPrice))
    rows.push({ price: Number(estimateLiquidationPrice), done: false });
  return rows.toSorted((a, b) => b.price - a.price);
};

/** How far a price lies from another one. */
export const getSpreadPercent = (price: number, reference: number): string =>
  reference ? NumberCommonUtils.toPercent(((price - reference) / reference) * 100, true, true) : '--%';

type Steps = Pick<
  MartingaleForm,
  'table' | 'priceScale' | 'priceScaleType' | 'safetyOrders' | 'volumeScale' | 'invest'
>;

const fallBy =
  (percent = '') =>
  (price: SafeDecimal) =>
    price.times(new SafeDecimal(1).minus(new SafeDecimal(percent).div(100)));

/** How far below the one before it each order stands, and how large it is beside the first. */
const stepsOf = ({ table, priceScale, priceScaleType, safetyOrders, volumeScale }: Steps) => {
  if (table)
    return table.map(({ price_scale, shares }) => ({
      shares: new SafeDecimal(shares),
      below: fallBy(price_scale),
    }));
  const isFixed = priceScaleType === MartingalePriceScaleType.fixed_num;
  const below = isFixed ? (price: SafeDecimal) => price.minus(priceScale ?? 0) : fallBy(priceScale);
  const growth = new SafeDecimal(volumeScale || MartingaleVolumeScaleDefault);
  const further = Array.from({ length: numberOf(safetyOrders) }, (_, i) => ({
    shares: growth.pow(i),
    below,
  }));
  return [{ shares: new SafeDecimal(1), below: (price: SafeDecimal) => price }, ...further];
};

/** The orders of a spot martingale whose round begins at a price. Those that would stand at 0 or below never come. */
export const plannedOrders = (steps: Steps, start: Numeric): Data[] => {
  const rows = stepsOf(steps);
  const all = rows.reduce((sum, { shares }) => sum.plus(shares), new SafeDecimal(0));
  if (!isPositive(start) || !isPositive(all)) return [];
  let price = new SafeDecimal(start);
  let amount = new SafeDecimal(0);
  let value = new SafeDecimal(0);
  return rows.flatMap(({ shares, below }) => {
    price = below(price);
    if (!isPositive(price)) return [];
    const cost = new SafeDecimal(steps.invest).times(shares).div(all);
    const bought = cost.div(price);
    [amount, value] = [amount.plus(bought), value.plus(cost)];
    return [
      {
        open_price: price.toFixed(),
        base_amount: bought.toFixed(),
        quote_amount: cost.toFixed(),
        average_price: isPositive(amount) ? value.div(amount).toFixed() : price.toFixed(),
      },
    ];
  });
};
