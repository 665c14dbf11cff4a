import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';
import { getRemoteSwitch } from '@/network/report/remoteConfig';

const switches: Record<string, string> = {
  [SubscribeEventType.orderBook]: 'app_ws_order_book_use_v3_1220',
  [SubscribeEventType.fIndex]: 'app_ws_future_indexes_use_v3',
  [SubscribeEventType.kline]: 'app_ws_kline_use_v3',
  [SubscribeEventType.ticker]: 'app_ws_tickers_price_use_v3_1122',
  [SubscribeEventType.trade]: 'app_ws_trades_history_use_v3',
};

/** Whether a channel uses the version 3 socket. Remote switches turn it on for each channel, and one turns it off for all. */
export const enableWS3Channel = (channel: string): boolean => {
  const name = switches[channel];
  return name !== undefined && !getRemoteSwitch('app_ws_exclude_v3') && getRemoteSwitch(name);
};
