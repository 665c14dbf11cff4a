import { serverOrigin } from '@/platform/serverOrigin';
import { named } from '../named';
import { isRecord } from '../values';

export const RemoteConfigKey = named('hide_info_referrals');

let values: Record<string, unknown> = {};

/** Fetches the switches that are turned from afar; until they are there, every one is absent. */
export const initFirebaseRemoteConfig = async () => {
  try {
    const reply = await fetch(`${serverOrigin()}/reportHost/config`);
    const fetched: unknown = await reply.json();
    if (reply.ok && isRecord(fetched)) values = fetched;
  } catch {
    // The app goes on without them.
  }
};

/** A switch is off until the servers turn it on. */
export const getRemoteSwitch = (key: string): boolean => values[key] === true;

export const getJsonConfig = (key: keyof typeof RemoteConfigKey): unknown => values[key];
