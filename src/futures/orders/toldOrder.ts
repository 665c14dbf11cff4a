import { type Data, defineRecord, figureText, id, text } from '@/network/answer/fields';
import type { CustomOrderType, ReceivedSides } from '@/order/terms';
import { orderTypeOf, positionSideOf, sideOf } from './triggerOrder';

/** Fields that all orders of the futures account have. Prices and quantities are decimal strings. */
export interface ToldOrder extends ReceivedSides {
  id: string;
  /** BTC.PERP/USDT */
  symbol: string;
  type: CustomOrderType | 'unknown';
  /** Limit price. */
  price?: string;
  qty: string;
  filled: string;
  /** Average fill price. */
  average?: string;
}

export const readToldOrder: (row: Data) => ToldOrder = defineRecord({
  id: id(),
  symbol: id(),
  side: { read: sideOf },
  type: { read: orderTypeOf },
  position_side: { read: positionSideOf },
  price: text(),
  qty: figureText(),
  filled: figureText(),
  average: text(),
});
