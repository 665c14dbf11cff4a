import { isPriceOutOfTolerance } from '@/change/priceMoves';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { tradeError } from '@/order/errors/tradeErrors';
import { worstPrice } from '@/order/submit/TradeValidator';
import type { FutureUIOrderParams, SizedForm } from './futuresOrder';

/** Rejects limit prices far beyond the market price, which are probably typing errors. */
export const checkLimitPriceImpact = ({
  symbol,
  orderType,
  side,
  price,
  curPrice,
  markPrice,
}: Pick<FutureUIOrderParams, 'symbol' | 'orderType' | 'side' | 'price' | 'curPrice' | 'markPrice'>) => {
  const maxImpact = new SafeDecimal(symbol.originData.max_impact_limit ?? 0);
  const marketPrice = new SafeDecimal(orNaN(markPrice || curPrice));
  if (!CalculateUtils.isFuturesLimit(orderType) || maxImpact.isZero() || !marketPrice.greaterThan(0)) return;
  const worst = worstPrice(marketPrice, side, maxImpact);
  const isBuy = side === 'BUY';
  const isPastWorst = isBuy ? worst.lessThan(price ?? 0) : worst.greaterThan(price ?? 0);
  if (!isPastWorst) return;
  // Coin-margined pairs are displayed inverted: a traded price that is too low is too high for the user.
  const isTooHigh = isBuy !== SymbolUtils.isFuturesCMSymbol(symbol);
  throw tradeError(isTooHigh ? 'TRADE_LIMIT_PRICE_HIGH' : 'TRADE_LIMIT_PRICE_LOW');
};

/** Rejects post-only orders that would be filled immediately. */
export const verifyPostPrice = ({ orderType, side, tradePrice, curPrice }: SizedForm) => {
  if (orderType !== 'POST') return;
  const current = new SafeDecimal(orNaN(curPrice));
  if (side === 'BUY' && tradePrice.greaterThan(current)) throw tradeError('TRADE_LIMIT_POST_PRICE_HIGH');
  if (side === 'SELL' && tradePrice.lessThan(current)) throw tradeError('TRADE_LIMIT_POST_PRICE_LOW');
};

/** Whether a limit price is so much worse than the current price that the user must confirm it. */
export const isFarFromMarket = ({ orderType, side, tradePrice, curPrice = 0 }: SizedForm): boolean =>
  orderType === 'LIMIT' &&
  !new SafeDecimal(curPrice).isZero() &&
  isPriceOutOfTolerance(side, tradePrice, curPrice);
