import { isRecord } from '@/network/values';

/** Returns a function that describes the browser's network for reports. */
export const watchNetwork = () => () => {
  const connection: unknown = 'connection' in navigator ? navigator.connection : undefined;
  const kind = isRecord(connection) ? String(connection.effectiveType) : 'unknown';
  return `network: ${kind}${navigator.onLine ? '' : ', not connected'}`;
};
