/*
 * Resolves each call at once without doing anything, so callers can await them as on phones; the
 * listeners are never called.
 */
import type { Push, PushAddress } from './push';

/** Push messages are not supported in browsers. */
export const getPushAddress = (): Promise<PushAddress | undefined> => Promise.resolve(undefined);

export const closePushAddress = () => Promise.resolve();

export const onPushReceived = (_show: (push: Push) => void) => Promise.resolve();

export const onPushTapped = (_open: (data: Record<string, unknown>) => void) => Promise.resolve();
