import { type Data, decimalTextField, defineRecord, id, text } from '@/network/answer/fields';
import type { CustomOrderType, ReceivedSides } from '@/order/terms';
import { orderTypeOf, positionSideOf, sideOf } from './triggerOrder';

/** Fields that all orders of the futures account have. Prices and quantities are decimal strings; a missing quantity is "NaN". */
export interface FuturesOrderRecord extends ReceivedSides {
  id: string;
  /** BTC.PERP/USDT */
  symbol: string;
  type: CustomOrderType | 'unknown';
  /** Limit price, if the order has one. */
  price?: string;
  /** In the base coin, as is `filled`. */
  qty: string;
  filled: string;
  /** Average fill price. */
  average?: string;
}

export const parseFuturesOrder: (row: Data) => FuturesOrderRecord = defineRecord({
  id: id(),
  symbol: id(),
  side: { read: sideOf },
  type: { read: orderTypeOf },
  position_side: { read: positionSideOf },
  price: text(),
  qty: decimalTextField(),
  filled: decimalTextField(),
  average: text(),
});
