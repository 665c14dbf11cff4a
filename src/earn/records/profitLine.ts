import { type Data, numberOf } from '@/trade_api/orders/fields';

// Profits as graphs tell them: one figure a day.

/** For how many days profits are told. */
export enum SupportProfitDay {
  day7 = 7,
  day30 = 30,
  day90 = 90,
  day180 = 180,
}

/** What a day has brought. */
export interface DayProfit {
  timestamp: number;
  pnl: number;
}
export const toDayProfit = ({ timestamp, amount }: Data): DayProfit => ({
  timestamp: numberOf(timestamp),
  pnl: numberOf(amount),
});
