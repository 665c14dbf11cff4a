import type { ClosedAmount, CloseResult } from '@/futures/close/closeResult';
import { orderFeeTypeOf } from '@/futures/open/manual/futuresOrder';
import { useKnownFeeRate } from '@/futures/pair/feeRates';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';

interface ClosingOrder {
  /** Key of the traded pair. */
  pair: string;
  /** Unsigned, in units of the traded pair. */
  quantity: Numeric;
  /** Side of a limit order; undefined for a market order. */
  limitSide?: CustomOrderSide;
  /** Empty for a market order, or until the user enters it. */
  limitPrice: string;
  /** Market price; undefined while loading. */
  latestPrice?: number;
}

/** Estimates the price, fee and profit of an order that closes a position or a part of it. */
export const useCloseEstimate = (
  { pair, quantity, limitSide, limitPrice, latestPrice }: ClosingOrder,
  resultOf: (closing: ClosedAmount) => CloseResult,
) => {
  const rates = useKnownFeeRate(pair);
  // A limit price that can be filled immediately costs the taker fee.
  const feeType = limitSide
    ? orderFeeTypeOf({ orderType: 'LIMIT', side: limitSide, price: limitPrice, curPrice: latestPrice })
    : 'taker';
  const getExpectedPrice = () => {
    if (!limitSide) return latestPrice;
    // An order that can be filled immediately trades at the market, even if its limit allows a worse price.
    const isFilledImmediately = Number(limitPrice) > 0 && feeType === 'taker';
    return isFilledImmediately ? latestPrice : limitPrice;
  };
  const price = getExpectedPrice();
  // Without a price, only the type of the fee is known.
  if (!price || !Number(price)) return { feeType };
  return {
    feeType,
    tradedValue: new SafeDecimal(quantity).times(price),
    closeResult: rates && resultOf({ quantity, price, rates, feeType }),
  };
};
