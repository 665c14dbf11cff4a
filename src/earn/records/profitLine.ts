import { defineRecord, figure, utcDay } from '@/network/answer/fields';

// Profits as graphs tell them: one figure a day.

/** For how many days profits are told. */
export enum SupportProfitDay {
  day7 = 7,
  day30 = 30,
  day90 = 90,
  day180 = 180,
}

/** What a day has brought. */
export const readDayProfit = defineRecord({ timestamp: utcDay(), pnl: figure('amount') });
export type DayProfit = ReturnType<typeof readDayProfit>;
