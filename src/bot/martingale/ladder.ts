import { ExchangeOrderType, GridFuturesTrend } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import { ExchangeOrderSide, MartingalePriceScaleType } from '@/bot/terms';
import { type Data, toNumberOrNaN, toNumberOrZero } from '@/network/answer/fields';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { stringEnum } from '@/network/stringEnum';
import { MartingaleVolumeScaleDefault } from './minimum';
import type { MartingaleForm } from './request';

// A martingale is a bot that buys more of a coin each time its price falls by a step, and sells everything at a profit. Then the
// next round starts. The functions below list the orders of a round: the first one, and the "safety orders" at lower prices.

/** Only `curPrice` is in use. */
export const MTGFuturesDirection = stringEnum('up', 'down', 'middle', 'done', 'curPrice');

/** A row in the list of a round's orders, sorted by price. */
export interface LadderRow {
  price: number;
  /** The order was filled. */
  done: boolean;
  side?: ExchangeOrderSide;
  /** Previews always have the type `futures_martingale`, even for spot bots. No view reads it. */
  type?: ExchangeOrderType;
  /** Amount in the base coin, and its value. */
  amount?: number;
  filled_value?: number;
  /** Average price of the position after this order. */
  avgDealPrice?: number;
  /** Despite its name, only marks the row of the current price, as `curPrice`. Undefined for all other rows. */
  direction?: keyof typeof MTGFuturesDirection;
}

/** Converts the planned orders of a round, from the server or from `plannedOrders`. */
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

interface Context {
  /** `preview`: orders of a new bot. `detail`: orders of a running round, in which the current price is shown, too. */
  from: 'preview' | 'detail';
  currentPrice?: Numeric;
  estimateLiquidationPrice?: Numeric;
}

/** Adds the current price and the liquidation price as rows without an amount. Highest price first. */
export const ladderRows = (orders: readonly LadderRow[], context: Context): LadderRow[] => {
  const { from, currentPrice, estimateLiquidationPrice } = context;
  const rows = [...orders];
  if (from === 'detail')
    rows.push({ price: toNumberOrNaN(currentPrice), done: false, direction: 'curPrice' });
  if (isPositive(estimateLiquidationPrice))
    rows.push({ price: Number(estimateLiquidationPrice), done: false });
  return rows.toSorted((a, b) => b.price - a.price);
};

/** Formats the distance of a price from a reference price: "+1.5%". */
export const getSpreadPercent = (price: number, reference: number): string => {
  if (!reference) return '--%';
  const [isSigned, isTrimmed] = [true, true];
  return NumberCommonUtils.toPercent(((price - reference) / reference) * 100, isSigned, isTrimmed);
};

type Steps = Pick<
  MartingaleForm,
  | 'table'
  | 'priceScale'
  | 'priceScaleType'
  | 'safetyOrders'
  | 'volumeScale'
  | 'stopScalingPrice'
  | 'stopScalingPriceBottom'
  | 'invest'
>;

const lowerBy =
  (percent = '') =>
  (price: SafeDecimal) =>
    price.times(new SafeDecimal(1).minus(new SafeDecimal(percent).div(100)));

/**
 * For each order, its size relative to the others, and a function that returns its price from that of the previous order. The
 * first one gets the start price.
 */
const stepsOf = ({ table, priceScale, priceScaleType, safetyOrders, volumeScale }: Steps) => {
  // A table of custom orders replaces the price step, the number of safety orders and the volume scale.
  if (table)
    return table.map(({ price_scale, shares }) => ({
      shares: new SafeDecimal(shares),
      nextPrice: lowerBy(price_scale),
    }));
  const isFixed = priceScaleType === MartingalePriceScaleType.fixed_num;
  const nextPrice = isFixed ? (price: SafeDecimal) => price.minus(priceScale ?? 0) : lowerBy(priceScale);
  const volumeFactor = new SafeDecimal(volumeScale || MartingaleVolumeScaleDefault);
  const safetySteps = Array.from({ length: toNumberOrZero(safetyOrders) }, (_, i) => ({
    shares: volumeFactor.pow(i),
    nextPrice,
  }));
  return [{ shares: new SafeDecimal(1), nextPrice: (price: SafeDecimal) => price }, ...safetySteps];
};

/**
 * Orders of a spot martingale for a start price, with the field names of the server's previews. Omits those below the price range
 * in which the bot buys.
 */
export const plannedOrders = (steps: Steps, start: Numeric): Data[] => {
  const rows = stepsOf(steps);
  const totalShares = rows.reduce((sum, { shares }) => sum.plus(shares), new SafeDecimal(0));
  if (!isPositive(start) || !isPositive(totalShares)) return [];
  // The bot only buys between these prices, if they are set.
  const { stopScalingPrice: top, stopScalingPriceBottom: bottom } = steps;
  const lowest = new SafeDecimal(isPositive(bottom) ? bottom : 0);
  // If the start price is outside of this range, the first order waits until the price enters it.
  let price = SafeDecimal.max(lowest, SafeDecimal.min(start, isPositive(top) ? top : start));
  let amount = new SafeDecimal(0);
  let value = new SafeDecimal(0);
  return rows.flatMap(({ shares, nextPrice }) => {
    price = nextPrice(price);
    if (!isPositive(price) || price.lessThan(lowest)) return [];
    const cost = new SafeDecimal(steps.invest).times(shares).div(totalShares);
    const quantity = cost.div(price);
    [amount, value] = [amount.plus(quantity), value.plus(cost)];
    return [
      {
        open_price: price.toFixed(),
        base_amount: quantity.toFixed(),
        quote_amount: cost.toFixed(),
        average_price: isPositive(amount) ? value.div(amount).toFixed() : price.toFixed(),
      },
    ];
  });
};
