import type { StakingModuleTag } from '@/earn/terms';

declare module '@/base/route/params' {
  interface RouteParams {
    /** `timestamp` is any time of the day in milliseconds. It is a string, as it is part of the address. */
    FMProfitRecordDetailPage: { tag: StakingModuleTag; productId: string; timestamp: string };
  }
}
