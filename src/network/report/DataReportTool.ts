import { Constants } from '@/platform/constants';
import { StorageUtils } from '../store/StorageUtils';
import { type EventParams, report } from './analytics';
import { Appsflyer } from './Appsflyer';
import { dualInvestmentEvents } from './dualInvestmentEvents';
import { namedEvents } from './namedEvents';

export enum DATA_REPORT_CHANNEL {
  enumFirebase = 'channel_firebase',
  enumAppsflyer = 'channel_appsflyer',
  enumMixpanel = 'channel_mixpanel',
}

const { enumFirebase, enumAppsflyer } = DATA_REPORT_CHANNEL;

/** Users are told apart by the size of their balance, never by the balance itself. */
const balanceBuckets = [
  [10, 0.03],
  [100, 0.3],
  [1000, 3],
  [10_000, 30],
  [50_000, 300],
] as const;

/** The one road of all analytics. Nothing here ever breaks its caller. */
export const DataReportTool = {
  ...dualInvestmentEvents,
  ...namedEvents,

  /** A page view or a simple click. */
  report: (name: string, params?: EventParams) => DataReportTool.reportImp(name, params),

  reportEvent: (name: string, channels?: DATA_REPORT_CHANNEL[], params?: EventParams) =>
    DataReportTool.reportImp(name, params, channels),

  reportImp: (name: string, params?: EventParams, channels: DATA_REPORT_CHANNEL[] = [enumFirebase]) => {
    for (const channel of channels) {
      try {
        if (channel === enumFirebase) report(name, params);
        if (channel === enumAppsflyer) Appsflyer.reportEvent(name, params);
      } catch {
        // An event is lost, and nothing else.
      }
    }
  },

  reportUserBalance: (_userId: string, totalInUSD: number) => {
    const bucket = totalInUSD >= 0 && balanceBuckets.find(([most]) => totalInUSD <= most);
    DataReportTool.report('user_balance_1', { value: bucket ? bucket[1] : 1500, currency: 'USD' });
  },

  initUserProperties: () => ({
    device_id: Constants.deviceId,
    commit_id: Constants.commitId,
    mcc: Constants.mcc,
    mnc: Constants.mnc,
    channel: Constants.channel,
    env: Constants.useBetaApi ? 'development' : 'production',
    locale: Constants.locale,
    version: Constants.version,
    media_source: StorageUtils.getString('KEY_APP_INSTALL_MEDIA_SOURCE') ?? null,
  }),
};
