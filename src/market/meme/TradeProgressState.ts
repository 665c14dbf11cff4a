import { stringEnum } from '@/network/stringEnum';

/**
 * States of a quick trade: a purchase, and the sale that may follow it. The app only uses those of the sale: CHECK_ORDER_POLLING
 * until the purchase is filled, then CREATE_SELL_ORDER, and the errors of both steps.
 */
export const TradeProgressState = stringEnum(
  'INIT',
  'PURCHASING',
  'PURCHASED',
  'CHECK_ORDER_POLLING',
  'CHECK_ORDER_SUCCESS',
  'CREATE_SELL_ORDER',
  'SELL_ORDER_CREATED',
  'PURCHASE_ERROR',
  'CHECK_ORDER_ERROR',
  'SELL_ERROR',
  'SUCCESS',
);
export type TradeProgressState = keyof typeof TradeProgressState;
