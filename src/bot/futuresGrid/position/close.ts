import { $st } from '@/base/texts/translate';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import type { FuturesGridOrder } from '@/trade_api/orders/kinds/futuresGrids';
import type { WriteNumber } from '../adjust/lossWarning';

interface Closing {
  /** The traded pair's. */
  currentPrice: Numeric;
  feeRate: Numeric;
  shareProfitFee?: Numeric;
}

/** What a grid brings when it is closed now, in its quote coin; both kinds of margin reckon alike. */
export const closeResult = (
  { margin_balance, position, position_open_price }: FuturesGridOrder,
  { currentPrice, feeRate, shareProfitFee = 0 }: Closing,
): SafeDecimal => {
  const price = new SafeDecimal(currentPrice);
  return new SafeDecimal(margin_balance)
    .plus(price.minus(position_open_price).times(position))
    .minus(price.times(position).abs().times(feeRate))
    .minus(shareProfitFee);
};

interface Shown extends Closing {
  $num: WriteNumber;
  exchangeOrder: ExchangeOrder;
  /** Of the quote coin, in dollars. */
  quoteCurrentPrice?: Numeric;
}

const dollar = 'USDT';

/** What a coin-margined grid brings when it is closed now: in its coin, and sold for dollars. */
export const getCMCloseBotStatsText = ({ $num, exchangeOrder, quoteCurrentPrice, ...closing }: Shown) => {
  const { exchangeGridV4FuturesOrder: grid, quote } = exchangeOrder;
  if (!grid) return undefined;
  const result = closeResult(grid, closing);
  const cost = new SafeDecimal(grid.quote_investment).plus(grid.extra_margin);
  const inCoin = (value: Numeric) => $num(value, { precision: 8, coin: quote });
  const inDollars = (value: Numeric) =>
    quoteCurrentPrice ? $num(value, { precision: 2, coin: dollar }) : `-- ${dollar}`;
  return {
    overview: [
      { title: $st('grid_futures_close_invested'), value: inCoin(cost) },
      { title: $st('grid_futures_close_profit'), value: inCoin(result.minus(cost)) },
    ],
    estimatedNativeIncome: inCoin(result),
    estimatedStableQuoteSell: inCoin(result),
    currentStableQuotePrice: inDollars(quoteCurrentPrice ?? 0),
    estimatedStableQuoteIncome: inDollars(result.times(new SafeDecimal(quoteCurrentPrice))),
  };
};
