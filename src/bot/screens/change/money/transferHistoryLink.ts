import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

const histories = {
  margin: { text: 'margin_setting_history', screen: 'Margin' },
  profit: { text: 'withdraw_profit_history', screen: 'Profit' },
} as const;

/** Link from a sheet to earlier changes of a bot's margin, or withdrawals of its profit. `onLeave` closes the sheet. */
export const transferHistoryLink = (
  order: ExchangeOrder,
  historyType: keyof typeof histories,
  onLeave: () => void,
) => {
  const { text, screen } = histories[historyType];
  const onPress = () => {
    onLeave();
    navigate('GridFuturesFundRecordPage', { order, screen });
  };
  return { text: $st(text), onPress };
};
