import type { ReportDualTrialEnum } from '@/earn/dual/trial/trialFund';

declare module '@/base/route/params' {
  interface RouteParams {
    DCFMTrialFundPage: { from?: keyof typeof ReportDualTrialEnum } | undefined;
  }
}
