import type { Reminder, ReminderType } from '@/market/reminders/Reminder';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

export const reminderTypes = ['price_above', 'price_below', 'rise', 'fall'] as const satisfies ReminderType[];

/** Whether a price is waited for, and not a change. */
export const isPriceType = (type: ReminderType) => type === 'price_above' || type === 'price_below';

/** What is wrong with a level, if anything: one that is reached already would tell at once. */
export const levelProblem = (type: ReminderType, value: string, latest: Numeric | undefined) => {
  const level = new SafeDecimal(value || 0);
  if (!level.greaterThan(0)) return 'reminder_problem_empty';
  if (type === 'fall' && level.greaterThanOrEqualTo(100)) return 'reminder_problem_fall';
  if (latest === undefined || !Number.isFinite(Number(latest))) return undefined;
  if (type === 'price_above' && level.lessThanOrEqualTo(latest)) return 'reminder_problem_above';
  if (type === 'price_below' && level.greaterThanOrEqualTo(latest)) return 'reminder_problem_below';
  return undefined;
};

/** The reminders of each pair together, those of one pair before the others. */
export const groupByPair = (reminders: readonly Reminder[], first?: string) => {
  const groups = Map.groupBy(reminders, ({ base, quote }) => `${base}/${quote}`);
  return [...groups].toSorted(([a], [b]) => Number(b === first) - Number(a === first));
};
