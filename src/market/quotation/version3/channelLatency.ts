import { safeReport } from '@/market/quotation/safeReport';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';

const { ticker, trade, kline, fIndex, orderBook, heartbeat, ping } = SubscribeEventType;
/** Pseudo-channel that measures the time between two reconnections. */
export const RECONNECT = 'reconnect';
const tracked = new Set<unknown>([ticker, trade, kline, fIndex, orderBook, heartbeat, RECONNECT]);

/** Response time of a channel, or time between two reconnections, in milliseconds. */
export interface ConnectionRecord {
  duration: number;
  channel: string;
  timeStamp: number;
}

const sendTimes = new Map<unknown, number>();

export const recordSendTime = (channel: string) => {
  // The server answers a ping on the heartbeat channel.
  const name = channel === ping ? heartbeat : channel;
  if (tracked.has(name)) sendTimes.set(name, Date.now());
};

/**
 * Measures the time from the last message sent on a channel to its first response. Returns undefined for further ones, unless
 * `keepsSendTime` was set.
 */
export const recordReceiveTime = (channel: unknown, keepsSendTime = false): ConnectionRecord | undefined => {
  const sendTime = sendTimes.get(channel);
  if (sendTime === undefined) return undefined;
  const timeStamp = Date.now();
  const record = { duration: timeStamp - sendTime, channel: String(channel), timeStamp };
  // Reports the time until a channel's first data. These two have none.
  if (channel !== RECONNECT && channel !== heartbeat)
    // 0: reports every measurement.
    safeReport('ticker_websocket_init_cost_ms', { duration: record.duration, channel }, 0);
  if (!keepsSendTime) sendTimes.delete(channel);
  return record;
};
