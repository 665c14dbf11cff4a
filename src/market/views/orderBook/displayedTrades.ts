import { usePageActive } from '@/base/activity/usePageActive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Trade } from '@/market/depth/TradesWebSocket';
import { useTrades } from '@/market/depth/useTrades';
import { getDefaultExchange } from '@/market/quotation/exchanges';

/** Latest trades of a pair, newest first. Updates only while the page is visible. */
export const useLatestTrades = ({ base, quote }: ExchangeSymbol, maxCount: number): readonly Trade[] =>
  useTrades({ base, quote, exchange: getDefaultExchange(), isActive: usePageActive(), maxCount });

/**
 * Displayed values of a trade. For coin-margined pairs, the price is inverted, the amount is converted to the displayed coin, and
 * buys become sells.
 */
export const toDisplayedTrade = ({ side, price, amount }: Trade, isInverted: boolean) => ({
  isBuy: (side === 'buy') !== isInverted,
  price: isInverted ? 1 / price : price,
  amount: isInverted ? amount * price : amount,
});
