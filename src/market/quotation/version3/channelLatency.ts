import { safeReport } from '@/market/quotation/safeReport';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';

// Measures how fast the server for market data responds.

const { ticker, trade, kline, fIndex, orderBook, heartbeat, ping } = SubscribeEventType;
/** Not a channel of the server: each reconnection is recorded under this name, to measure the time since the previous one. */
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

/** Returns the time from the last message sent on a channel to its first response. Undefined for all later messages. */
export const recordReceiveTime = (channel: unknown): ConnectionRecord | undefined => {
  const sendTime = sendTimes.get(channel);
  if (sendTime === undefined) return undefined;
  const timeStamp = Date.now();
  const record = { duration: timeStamp - sendTime, channel: String(channel), timeStamp };
  const hasMarketData = channel !== RECONNECT && channel !== heartbeat;
  // Analytics: how long users wait for the first data of a channel. 0: no minimum interval between two reports.
  if (hasMarketData) safeReport('ticker_websocket_init_cost_ms', { duration: record.duration, channel }, 0);
  sendTimes.delete(channel);
  return record;
};
