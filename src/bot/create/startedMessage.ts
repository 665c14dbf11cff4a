import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { isOrderKind } from '@/bot/read/innerRecords';
import type { SuccessMessage } from '@/component/banner/showSuccessBanner';
import type { CreationResult } from './createOrder';
import type { Summary } from './summary';

/** Success message for a new bot, with its confirmed investment. */
export const startedMessage = ({ orderId, orderType }: CreationResult, summary?: Summary): SuccessMessage => {
  const valueOf = (topic: 'invested' | 'trigger') =>
    summary?.rows.find(({ about, value }) => about === topic && value)?.value;
  const amount = valueOf('invested');
  // Stop-limit orders always wait, and have no confirmation with a trigger price.
  const isWaiting = valueOf('trigger') !== undefined || orderType === ExchangeOrderType.stopLimit;
  return {
    title: $st(isWaiting ? 'bot_started_waits' : 'bot_create_done'),
    content: amount && $st('bot_started_with', { amount }),
    next:
      orderId !== undefined && isOrderKind(orderType)
        ? { text: $st('bot_started_open'), open: () => navigate('gridProDetail', { orderId, orderType }) }
        : undefined,
  };
};
