import { useTranslators } from '@/base/texts/numbers';
import type { NewReminder } from '@/market/reminders/Reminder';
import { isPriceType } from '../../views/reminders/reminderTypes';

/** What is waited for, in words: "Price rises to 70,000 USDT". */
export const useLevelText = () => {
  const { $st, $num } = useTranslators();
  return ({ type, value }: Pick<NewReminder, 'type' | 'value'>, quote: string) =>
    $st(`reminder_level_${type}`, {
      level: isPriceType(type) ? `${$num(value)} ${quote}` : `${$num(value)}%`,
    });
};
