import type { StakingModuleTag } from '@/earn/terms';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Hourly profits of a product on one day. `timestamp`: any time of it in milliseconds, as a text for the address. */
    FMProfitRecordDetailPage: { tag: StakingModuleTag; productId: string; timestamp: string };
  }
}
