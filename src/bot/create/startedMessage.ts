import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { isOrderType } from '@/bot/read/innerRecords';
import type { SuccessMessage } from '@/component/banner/showSuccessBanner';
import type { CreationResult } from './createOrder';
import type { Summary } from './summary';

/** Success message for a new bot, with its confirmed investment. */
export const startedMessage = ({ orderId, orderType }: CreationResult, summary?: Summary): SuccessMessage => {
  const amount = summary?.rows.find(({ about, value }) => about === 'invested' && value)?.value;
  return {
    // Also true for bots that wait, such as for a price, and for those that were found after a lost response.
    title: $st('bot_create_done'),
    content: amount && $st('bot_started_with', { amount }),
    next:
      orderId !== undefined && isOrderType(orderType)
        ? { text: $st('bot_started_open'), open: () => navigate('gridProDetail', { orderId, orderType }) }
        : undefined,
  };
};
