import { defineRecord, numberOrNaN, utcDay } from '@/network/answer/fields';

/** Periods of profit charts, in days. */
export enum SupportProfitDay {
  day7 = 7,
  day30 = 30,
  day90 = 90,
  day180 = 180,
}

/**
 * Profit of one day (`pnl`), which the servers call `amount`; `NaN` if missing. `timestamp`: the day's midnight in the device's
 * time zone, in milliseconds.
 */
export const readDayProfit = defineRecord({ timestamp: utcDay(), pnl: numberOrNaN('amount') });
export type DayProfit = ReturnType<typeof readDayProfit>;
