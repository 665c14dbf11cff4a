import { defineRecord, numberOrNaN, utcDay } from '@/network/answer/fields';

/** Periods of profit charts, in days. */
export enum SupportProfitDay {
  day7 = 7,
  day30 = 30,
  day90 = 90,
  day180 = 180,
}

/** Profit of one day. `pnl` is named "amount" in the response. */
export const readDayProfit = defineRecord({ timestamp: utcDay(), pnl: numberOrNaN('amount') });
export type DayProfit = ReturnType<typeof readDayProfit>;
