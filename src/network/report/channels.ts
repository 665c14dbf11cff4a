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
 * Sends events to one or several analytics services. For Firebase alone, `report` in `./analytics` does the same. Start-up code
 * uses this object instead of `DataReportTool`, which adds the events of all areas to it and loads after the first page.
 */
export const channels = {
  /** For events that only Firebase gets. `reportEvent` can also send them to others. */
  report: (name: string, params?: EventParams) => channels.reportImp(name, params),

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
