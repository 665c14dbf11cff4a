import { navigate } from '@/base/route/navigation';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { SimpleFuturesOrder } from '../../../oneClick/oneClickOrder';
import { refreshActiveOrders } from '../../../oneClick/orderLists';
import { SimpleFuturesAPI } from '../../../oneClick/SimpleFuturesAPI';

/** A few words of one's own beside a position. */
export const openOrderNote = ({ hm_order_id: orderId, note }: SimpleFuturesOrder) =>
  navigate('BotOrderNote', {
    orderId,
    orderType: ExchangeOrderType.futuresLite,
    note,
    modifyNote: (id, text) => SimpleFuturesAPI.editOrderNote({ orderId: id, note: text }),
    onSuccess: refreshActiveOrders,
  });
