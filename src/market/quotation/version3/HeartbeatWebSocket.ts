import type { SendOnChannel } from '@/market/quotation/SendOnChannel';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';
import { isRecord } from '@/network/values';

/** Asks the version-3 server for a sign of life. Its answer also tells by which name it knows this connection. */
export class HeartbeatWebSocket {
  wsClientId = '';
  constructor(private readonly send: SendOnChannel) {}

  ping = () => this.send(SubscribeEventType.ping, {}, 'ping');

  handleData(data: unknown) {
    if (isRecord(data) && typeof data.client_id === 'string') this.wsClientId = data.client_id;
  }
}
