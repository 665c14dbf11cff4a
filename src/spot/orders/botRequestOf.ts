import { ExchangeID } from '@/market/catalogue/marketSupport';
import { spotSizeOf, type SpotUIOrder } from './spotOrderSize';

/** The same order with the field names and values of the bot services and of order records. */
export const botRequestOf = (order: SpotUIOrder) => ({
  // The exchange's own market.
  exchange: ExchangeID.VIZEDIR2,
  symbol: order.symbol.symbol,
  base: order.symbol.base,
  quote: order.symbol.quote,
  type: order.orderType === 'LIMIT' ? 'limit' : 'market',
  side: order.side === 'BUY' ? 'buy' : 'sell',
  ...spotSizeOf(order),
});
