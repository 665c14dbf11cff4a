import { filter, firstValueFrom } from 'rxjs';
import { defineArea } from '@/base/route/defineArea';
import { getTradeDependencyInstance } from '@/network/dependency/holder';

/**
 * Some users have the right to show demo positions like real ones, with the demo currency displayed as USDT. This applies their
 * setting. Waits for a sign-in, so that guests don't load this code.
 */
const startHiddenDemoMode = async () => {
  await firstValueFrom(getTradeDependencyInstance().registerUserId().pipe(filter(Boolean)));
  const { followHiddenDemoMode } = await import('./account/followHiddenDemoMode');
  followHiddenDemoMode();
};

const routes = {
  CreateUnifiedPage: () => import('./screens/openAccount/CreateUnifiedPage'),
  FundAllTransactions: () => import('./screens/records/FuturesRecordsPage'),
  HistoryPositionOrders: () => import('./screens/records/HistoryPositionOrders'),
  LiquidationDetail: () => import('./screens/records/LiquidationDetail'),
  FuturesTrialFundPage: () => import('./screens/trialFund/FuturesTrialFundPage'),
  TrialUsedDetailPage: () => import('./screens/trialFund/TrialUsedDetailPage'),
  SFBonusListPage: () => import('./screens/bonus/SFBonusList'),
  SFBonusRecordPage: () => import('./screens/bonus/SFBonusRecordPage'),
  SimpleFutureDetail: () => import('./screens/oneClick/detail/OneClickDetail'),
  FuturesFAQPage: () => import('./screens/help/FuturesFAQPage'),
  FuturesProfitCalendar: () => import('./screens/calendar/FuturesProfitCalendar'),
  FuturesProfitAnalysis: () => import('./screens/analysis/FuturesProfitAnalysis'),
};

declare module '@/base/route/params' {
  interface AreaRoutes {
    futures: typeof routes;
  }
}

/** The page for futures trading is missing here, as it belongs to the tab for manual trading. */
export const futuresArea = defineArea({
  name: 'futures',
  routes,
  // Pages that links can open, with the parameters that they may set.
  deepLinks: {
    FundAllTransactions: ['type'],
    HistoryPositionOrders: ['position_id'],
    LiquidationDetail: ['position_id'],
    FuturesTrialFundPage: [],
    TrialUsedDetailPage: ['requestId'],
    SFBonusListPage: [],
    SimpleFutureDetail: ['orderId'],
    FuturesFAQPage: [],
    FuturesProfitCalendar: [],
    FuturesProfitAnalysis: [],
  },
  afterStart: [startHiddenDemoMode],
});
