import type { SubscribeEventType } from './SubscribeEventType';

/**
 * Sends a message through the socket. `action` is "subscribe" by default. After a reconnection, the last subscription of each
 * channel is repeated.
 */
export type SendOnChannel = (channel: SubscribeEventType, data: unknown, action?: string) => void;
