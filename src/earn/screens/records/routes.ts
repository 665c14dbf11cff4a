import type { StakingModuleTag } from '@/earn/terms';

declare module '@/base/route/params' {
  interface RouteParams {
    /** `timestamp`: any time of the day, in milliseconds; a text, which an address can show. */
    FMProfitRecordDetailPage: { tag: StakingModuleTag; productId: string; timestamp: string };
  }
}
