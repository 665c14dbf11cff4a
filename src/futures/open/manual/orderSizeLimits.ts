import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { type BrokenLimit, TradeValidator } from '@/order/submit/TradeValidator';
import type { SizedForm } from './futuresOrder';

// The exchange limits the size of each order of a pair. These checks run before sending. For the limits that are displayed while
// the user types, see `getTradeErrorInfo`.

/** Whether an order exceeds the pair's maximum order size. If it closes a position, it is then sent as a TWAP order, in slices. */
export const validateGtMaxQty = ({
  symbol,
  isLimit,
  quantity,
  value,
}: Pick<SizedForm, 'symbol' | 'isLimit' | 'quantity' | 'value'>): boolean => {
  if (isLimit) return quantity.greaterThan(TradeValidator.getMaxLimitQty(symbol));
  return (
    quantity.greaterThan(TradeValidator.getMaxMarketQty(symbol)) ||
    value.greaterThan(TradeValidator.getMaxMarketSpending(symbol))
  );
};

/**
 * Returns the stricter of two exceeded limits, so that the message satisfies both. If the order is too small for one and too large
 * for the other, returns the first.
 */
const stricterLimit = (first?: BrokenLimit, second?: BrokenLimit): BrokenLimit | undefined => {
  if (!first || !second || first.errorType !== second.errorType) return first ?? second;
  if (first.errorType === 'tooSmall') return first.val.greaterThan(second.val) ? first : second;
  return first.val.greaterThan(second.val) ? second : first;
};

/**
 * Throws if an order is smaller than the pair's minimum or larger than its maximum, which the message states. `verifyMax` is false
 * for TWAP orders, whose slices stay below the maximum.
 */
export const verifyQtyLimit = (order: SizedForm, { verifyMax }: { verifyMax: boolean }) => {
  const { symbol, orderType, isLimit, tradePrice, quantity, value, reduceOnly, investSide, leverage } = order;
  const commonFields = { symbol, reduceOnly, verifyMax, investSide, leverage, tradePrice };
  if (isLimit) {
    const error =
      investSide === 'base'
        ? TradeValidator.validateLimitQty(quantity, symbol, tradePrice, reduceOnly, verifyMax)
        : TradeValidator.validateLimitSpending({
            ...commonFields,
            investSide,
            spending: value,
            symbolInfo: symbol,
            price: tradePrice,
          });
    if (error) throw error;
  } else if (CalculateUtils.isFuturesMarket(orderType)) {
    const byQuantity = TradeValidator.getValidateMarketQty({
      ...commonFields,
      value: investSide === 'base' ? quantity : value.div(tradePrice),
    });
    const byValue = TradeValidator.getValidateMarketSpending({ ...commonFields, value });
    // The limit in the unit that the user has entered comes first.
    const exceededLimit =
      investSide === 'base' ? stricterLimit(byQuantity, byValue) : stricterLimit(byValue, byQuantity);
    if (exceededLimit) throw exceededLimit.error;
  }
};
