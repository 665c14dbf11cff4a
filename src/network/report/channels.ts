import { type EventParams, report } from './analytics';
import { Appsflyer } from './Appsflyer';

export enum DATA_REPORT_CHANNEL {
  enumFirebase = 'channel_firebase',
  enumAppsflyer = 'channel_appsflyer',
  /** Not connected: its events are dropped. */
  enumMixpanel = 'channel_mixpanel',
}

const { enumFirebase, enumAppsflyer } = DATA_REPORT_CHANNEL;

/**
 * Sends events to analytics services. Most code calls these functions through `DataReportTool`, which extends this object by named
 * events. Code that runs at the start uses `channels` directly, as `DataReportTool` is only loaded after the first page.
 */
export const channels = {
  /** Sends an event to the default service only. */
  report: (name: string, params?: EventParams) => channels.reportImp(name, params),

  /** Sends an event to the selected services, or by default like `report`. */
  reportEvent: (name: string, to?: DATA_REPORT_CHANNEL[], params?: EventParams) =>
    channels.reportImp(name, params, to),

  reportImp: (name: string, params?: EventParams, to: DATA_REPORT_CHANNEL[] = [enumFirebase]) => {
    for (const channel of to) {
      try {
        if (channel === enumFirebase) report(name, params);
        if (channel === enumAppsflyer) Appsflyer.reportEvent(name, params);
      } catch {
        // Ignored: losing an event is harmless.
      }
    }
  },
};
