import type { ReportDualTrialEnum } from '@/earn/dual/trial/trialFund';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Page for trial money. `from`: where the user came from, for reports. */
    DCFMTrialFundPage: { from?: keyof typeof ReportDualTrialEnum } | undefined;
  }
}
