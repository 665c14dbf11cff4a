import { isRecord } from '@/network/values';

/** Returns a function that describes the network for reports. Browsers provide its current state, so nothing is watched. */
export const watchNetwork = () => () => {
  const connection: unknown = 'connection' in navigator ? navigator.connection : undefined;
  const kind = isRecord(connection) ? String(connection.effectiveType) : 'unknown';
  return `network: ${kind}${navigator.onLine ? '' : ', not connected'}`;
};
