import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { isOrderKind } from '@/bot/read/innerRecords';
import type { SuccessMessage } from '@/component/banner/showSuccessBanner';
import type { CreationResult } from './createOrder';
import type { Summary } from './summary';

/** Success message for a new bot, with its confirmed investment. */
export const startedMessage = ({ orderId, orderType }: CreationResult, summary?: Summary): SuccessMessage => {
  const valueOf = (topic: 'invested' | 'trigger') =>
    summary?.rows.find(({ about, value }) => about === topic && value)?.value;
  const amount = valueOf('invested');
  return {
    // Bots without a trigger price can wait, too, such as for a time or a limit price.
    title: $st(valueOf('trigger') === undefined ? 'bot_create_done' : 'bot_started_waits'),
    content: amount && $st('bot_started_with', { amount }),
    next:
      orderId !== undefined && isOrderKind(orderType)
        ? { text: $st('bot_started_open'), open: () => navigate('gridProDetail', { orderId, orderType }) }
        : undefined,
  };
};
