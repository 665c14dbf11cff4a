import { channels } from '@/network/report/channels';
import { Report } from '@/network/report/Report';

export enum ReportDest {
  FIREBASE = 'FIREBASE',
  SENTRY = 'SENTRY',
}

interface ReportOptions {
  /** Default: analytics. */
  dest?: ReportDest;
  /** Operation and tags of a span. Not part of analytics events. */
  op?: string;
  tags?: { key: string; value: unknown }[];
}

/** Reports a measurement of the trading code as an analytics event, or as a span for the crash reports, which requires `data`. */
export const reportMeasurement = (
  name: string,
  data?: Record<string, unknown>,
  options: ReportOptions = {},
) => {
  const { dest, op, tags } = options;
  if (dest !== ReportDest.SENTRY) channels.report(name, data);
  else if (data)
    Report.customReport({
      op,
      type: name,
      params: Object.entries(data).map(([key, value]) => ({ name: key, value })),
      tags,
    });
};
