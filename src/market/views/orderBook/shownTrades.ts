import { usePageActive } from '@/base/activity/usePageActive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Trade } from '@/market/depth/TradesWebSocket';
import { useTrades } from '@/market/depth/useTrades';
import { getDefaultExchange } from '@/market/quotation/exchanges';

/** What was traded last, the newest first, while the page can be seen. */
export const useLatestTrades = ({ base, quote }: ExchangeSymbol, maxCount: number): readonly Trade[] =>
  useTrades({ base, quote, exchange: getDefaultExchange(), isActive: usePageActive(), maxCount });

/** A trade as its pair is shown. Who buys the one coin of a turned pair sells the other. */
export const shownTrade = ({ side, price, amount }: Trade, isInverted: boolean) => ({
  isBuy: (side === 'buy') !== isInverted,
  price: isInverted ? 1 / price : price,
  amount: isInverted ? amount * price : amount,
});
