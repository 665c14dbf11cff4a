import type { SubscribeEventType } from './SubscribeEventType';

/** Sends a message through the socket. The last subscription of each channel is repeated after a reconnection. */
export type SendOnChannel = (channel: SubscribeEventType, data: unknown, action?: string) => void;
