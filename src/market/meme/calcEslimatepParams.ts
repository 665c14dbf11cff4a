import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { marketOrderPayout } from '@/market/depth/marketOrderPayout';
import type { NumOptions } from '@/network/number/formatNumber';
import { balanceFormat } from '@/network/number/moneyFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { isNumber, type OrderSide } from './tradePriceRange';

interface MarketOrder {
  /** Value in the quote coin for buys, quantity in the base coin for sells. */
  tradeValue?: string;
  symbolInfo?: Pick<ExchangeSymbol, 'amount' | 'baseDisplay' | 'quoteDisplay'>;
  side?: OrderSide;
  /** Fractions, as is `slippageValue`. */
  feeRate?: string;
  slippageValue?: string;
  latestPrice?: string;
  $num: (value: Numeric, options?: NumOptions) => string;
}

/** Payout and fee, both in the coin that the user receives. The form shows the texts, which are "--" if anything is missing. */
interface Estimate {
  eslimateOrderAmount?: SafeDecimal;
  eslimateOrderAmountDisplay: string;
  eslimateOrderFee?: SafeDecimal;
  eslimateOrderFeeDisplay: string;
}

/** Significant digits of the estimated fee. */
const feeDigits = 4;

const unknown = { eslimateOrderAmountDisplay: '--', eslimateOrderFeeDisplay: '--' };

/**
 * Estimates the payout and the fee of a market order at the worst price that its slippage tolerance allows. The misspelled
 * names mean "estimated".
 */
export const calcEslimatepParams = (order: MarketOrder): Estimate => {
  const { tradeValue, symbolInfo, side, feeRate, slippageValue, latestPrice, $num: num } = order;
  if (!symbolInfo || !side || !isNumber(tradeValue) || !isNumber(slippageValue)) return unknown;

  const isBuy = side === 'buy';
  const priceFactor = isBuy
    ? new SafeDecimal(1).plus(slippageValue)
    : new SafeDecimal(1).minus(slippageValue);
  const price = priceFactor.times(isNumber(latestPrice) ? latestPrice : 0);
  // 0 instead of undefined: the order is complete, only its price or fee rate is unknown.
  if (!isNumber(feeRate) || price.lessThanOrEqualTo(0)) {
    const zero = new SafeDecimal(0);
    return { ...unknown, eslimateOrderAmount: zero, eslimateOrderFee: zero };
  }

  const trade = { isBuy, amount: tradeValue, price };
  const payoutBeforeFee = marketOrderPayout({ ...trade, feeRate: 0 });
  const fee = payoutBeforeFee.times(feeRate);
  const amount = marketOrderPayout({ ...trade, feeRate });
  const coin = isBuy ? symbolInfo.baseDisplay : symbolInfo.quoteDisplay;
  const format = isBuy ? { precision: symbolInfo.amount } : balanceFormat(amount, coin);
  return {
    eslimateOrderAmount: amount,
    eslimateOrderAmountDisplay: num(amount, { ...format, coin }),
    eslimateOrderFee: fee,
    eslimateOrderFeeDisplay: num(fee.toSignificantDigits(feeDigits), { coin }),
  };
};
