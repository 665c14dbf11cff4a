import type { SendOnChannel } from '@/market/quotation/SendOnChannel';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';
import { isRecord } from '@/network/values';

/**
 * The heartbeat of `QuotationSocketManager`, which decides when to ping the version 3 server. The response contains the id of this
 * connection, for reports.
 */
export class HeartbeatWebSocket {
  wsClientId = '';
  constructor(private readonly send: SendOnChannel) {}

  ping = () => this.send(SubscribeEventType.ping, {}, 'ping');

  handleData(data: unknown) {
    if (isRecord(data) && typeof data.client_id === 'string') this.wsClientId = data.client_id;
  }
}
