import { $st } from '@/base/texts/translate';
import { ConditionDirectionStatus } from '@/bot/terms';
import { latestPrice } from '@/market/ticker/latestPrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** For requests that contain the current price. Throws if it is unknown. */
export const requireLatestPrice = (pair: { base: string; quote: string }): string => {
  const price = latestPrice(pair);
  if (!price) throw { code: -1, message: $st('grid_error_no_price') };
  return price;
};

/** Direction in which the price must move to reach a trigger. */
export const triggerDirection = (triggerPrice: string, fromPrice: string) =>
  new SafeDecimal(triggerPrice).greaterThan(fromPrice)
    ? ConditionDirectionStatus.UP
    : ConditionDirectionStatus.DOWN;
