import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { toNumberOrZero } from '@/network/answer/fields';
import { balanceFormat } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';
import { type CustomOrder, feeIn } from './SpotOrder';

/** Unknown fees are assumed to be at most this share of an order. */
const maxFeeRate = 0.005;

interface MarketOrder {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  /** In the quote coin for purchases, in the base coin for sales. */
  amount: string;
}

/**
 * Returns "Partly filled: 1,440.00 of 15,000.00 USDT" if the order book was too thin for a market order. Returns `undefined` if
 * only the usual remainder is left, which is too small for another trade.
 */
export const partFillText = (
  { symbol, side, amount }: MarketOrder,
  filled: Pick<CustomOrder, 'filled_amount' | 'filled_value' | 'fee' | 'feeCoin'>,
): string | undefined => {
  const isBuy = side === 'BUY';
  const { base, baseDisplay, quote, quoteDisplay, amount: quantityDecimals } = symbol;
  const [coin, coinName] = isBuy ? [quote, quoteDisplay] : [base, baseDisplay];
  // The part of `amount` that was paid as a fee, `NaN` if unknown. Only purchases can have one: sales pay it from their proceeds.
  const feeFromAmount = isBuy ? feeIn(coin, filled) : 0;
  const used = isBuy
    ? new SafeDecimal(filled.filled_value).plus(toNumberOrZero(feeFromAmount))
    : new SafeDecimal(filled.filled_amount);
  // The smallest trade, in the coin of `amount`. With 4 decimals, it is 0.0001 BTC, or what that costs at the average price.
  const minQuantity = new SafeDecimal(10).pow(-quantityDecimals);
  const minTrade = isBuy ? minQuantity.times(filled.filled_value).div(filled.filled_amount) : minQuantity;
  // An order counts as filled if at most two of the smallest trades are left. An unknown fee may have taken some more.
  const maxUnknownFee = Number.isNaN(feeFromAmount) ? new SafeDecimal(amount).times(maxFeeRate) : 0;
  const maxRemainder = minTrade.times(2).plus(maxUnknownFee);
  const isPartFill = new SafeDecimal(amount).minus(used).greaterThan(maxRemainder);
  if (!isPartFill) return undefined;
  return $st('order_filled_part', {
    filled: $num(used, balanceFormat(used, coin)),
    amount: $num(amount, { ...balanceFormat(amount, coin), coin: coinName }),
  });
};
