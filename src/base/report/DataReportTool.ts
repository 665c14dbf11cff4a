import { channels } from '@/network/report/channels';
import { StorageUtils } from '@/network/store/StorageUtils';
import { Constants } from '@/platform/build/constants';
import { namedEvents } from './namedEvents';

/**
 * Ranges of balances: the maximum in USD, and the value that stands for the range in reports. For example, balances above 100 and
 * up to 1000 USD are reported as 3.
 */
const balanceBuckets = [
  [10, 0.03],
  [100, 0.3],
  [1000, 3],
  [10_000, 30],
  [50_000, 300],
] as const;

/** Entry point for analytics. Never throws. */
export const DataReportTool = {
  ...channels,
  ...namedEvents,

  /** Reports a range instead of the exact balance, and doesn't report the user's id. */
  reportUserBalance: (_userId: string, totalInUSD: number) => {
    // 1500 stands for larger, negative and unknown balances.
    const bucket = totalInUSD >= 0 && balanceBuckets.find(([max]) => totalInUSD <= max);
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
