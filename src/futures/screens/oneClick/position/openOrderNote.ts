/*
 * Hands the note page what it needs as route parameters: the order's id, its present note, a
 * function that saves a new text for an id, and the reload of the active orders as `onSuccess`.
 */
import { navigate } from '@/base/route/navigation';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { refreshActiveOrders } from '@/futures/oneClick/orderLists';

/** Opens the page for the user's note about a position. */
export const openOrderNote = ({ hm_order_id: orderId, note }: OneClickOrder) =>
  navigate('BotOrderNote', {
    orderId,
    orderType: ExchangeOrderType.futuresLite,
    note,
    modifyNote: (id, text) => OneClickAPI.editOrderNote({ orderId: id, note: text }),
    onSuccess: refreshActiveOrders,
  });
