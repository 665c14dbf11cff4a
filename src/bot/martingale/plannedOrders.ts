import { isPositive } from '@/bot/isPositive';
import { MartingalePriceScaleType } from '@/bot/terms';
import { type Data, toNumberOrZero } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { MartingaleVolumeScaleDefault } from './minimum';
import type { MartingaleForm } from './spotForm';

// A martingale is a bot that buys more of a coin each time its price falls by a step, and sells everything at a profit. This file
// calculates the orders of a new bot's first round, for a preview: the first one, and the "safety orders" at lower prices.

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
 * The first order of a round and its safety orders. `shares` is the size of each, relative to the others. `nextPrice` returns its
 * price from that of the previous order, or from the start price for the first one.
 */
const stepsOf = ({ table, priceScale, priceScaleType, safetyOrders, volumeScale }: Steps) => {
  // A table of custom orders replaces the price step, the number of safety orders and the volume scale. Its first row is the first
  // order, with a `price_scale` of 0: like below, that order is placed at the start price.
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
  const firstOrder = { shares: new SafeDecimal(1), nextPrice: (startPrice: SafeDecimal) => startPrice };
  return [firstOrder, ...safetySteps];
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
