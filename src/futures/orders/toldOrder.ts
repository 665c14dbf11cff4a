import { type Data, defineRecord, figureText, id, text } from '@/network/answer/fields';
import type { CustomOrderType, ReceivedSides } from '@/order/terms';
import { orderTypeOf, positionSideOf, sideOf } from './triggerOrder';

/** What is told of every order of the futures account, waiting or carried out. Prices and quantities are texts. */
export interface ToldOrder extends ReceivedSides {
  id: string;
  /** BTC.PERP/USDT */
  symbol: string;
  type: CustomOrderType | 'unknown';
  /** The limit. */
  price?: string;
  qty: string;
  filled: string;
  /** The price at which it was filled, on average. */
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
