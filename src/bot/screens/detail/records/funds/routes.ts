import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Tabs of the transfer records. */
export const FundRecordTab = {
  Position: 'Position',
  Funding: 'Funding',
  Margin: 'Margin',
  Profit: 'Profit',
} as const;
export type FundRecordTab = keyof typeof FundRecordTab;

declare module '@/base/route/params' {
  interface RouteParams {
    GridFuturesFundRecordPage: { order: ExchangeOrder; screen?: FundRecordTab };
  }
}
