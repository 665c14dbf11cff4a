import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Tabs with records of a futures grid: position changes, funding fees, and transfers of margin and of profit. */
export const FundRecordTab = {
  Position: 'Position',
  Funding: 'Funding',
  Margin: 'Margin',
  Profit: 'Profit',
} as const;
export type FundRecordTab = keyof typeof FundRecordTab;

declare module '@/base/route/params' {
  interface RouteParams {
    /** `screen` is the tab that is open at first, by default "Position". */
    GridFuturesFundRecordPage: { order: ExchangeOrder; screen?: FundRecordTab };
  }
}
