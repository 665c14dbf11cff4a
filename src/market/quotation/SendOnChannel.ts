import type { SubscribeEventType } from './SubscribeEventType';

/** Sends a message on a manager's socket. The last subscription of each channel is sent again after a reconnection. */
export type SendOnChannel = (channel: SubscribeEventType, data: unknown, action?: string) => void;
