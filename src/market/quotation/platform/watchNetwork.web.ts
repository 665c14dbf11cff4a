import { isRecord } from '@/network/values';

/** Gives the way to describe a browser's network in a report. */
export const watchNetwork = () => () => {
  const connection: unknown = 'connection' in navigator ? navigator.connection : undefined;
  const kind = isRecord(connection) ? String(connection.effectiveType) : 'unknown';
  return `network: ${kind}${navigator.onLine ? '' : ', not connected'}`;
};
