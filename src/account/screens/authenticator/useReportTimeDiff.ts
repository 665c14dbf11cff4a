import { useEffectOnce } from '@/component/hooks/timing';
import { fetchServerTime } from '@/network/clock/fetchServerTime';
import { DATA_REPORT_CHANNEL, DataReportTool } from '@/network/report/DataReportTool';
import { requestWithRetry } from '@/network/request/requestWithRetry';

/** Reports the phone's time beside the exchange's: an authenticator on a phone with a wrong clock makes wrong codes. */
export const useReportTimeDiff = () =>
  useEffectOnce(() => {
    const request = requestWithRetry(fetchServerTime, {
      name: 'useReportTimeDiff',
      maxRetryCount: 2,
    }).subscribe({
      next: (timestamp) =>
        DataReportTool.reportEvent('velkor_otp_auth_time_diff', [DATA_REPORT_CHANNEL.enumFirebase], {
          value1: String(Date.now()),
          value2: timestamp,
        }),
      error: () => {},
    });
    return () => request.unsubscribe();
  });
