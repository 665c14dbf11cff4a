import { named } from '@/network/named';
import { StorageUtils } from '@/network/store/StorageUtils';
import { isRecord } from '@/network/values';
import { serverOrigin } from '@/platform/build/serverOrigin';

export const RemoteConfigKey = named('hide_info_referrals');

const storedKey = 'remote_config';

/** Those of the last run, until this run's have arrived: much is decided before. */
let values = StorageUtils.getObject<Record<string, unknown>>(storedKey) ?? {};

/** Fetches the switches that are turned from afar. */
export const initFirebaseRemoteConfig = async () => {
  try {
    const reply = await fetch(`${serverOrigin()}/reportHost/config`);
    const fetched: unknown = await reply.json();
    if (!reply.ok || !isRecord(fetched)) return;
    values = fetched;
    StorageUtils.setObject(storedKey, fetched);
  } catch {
    // The app goes on without them.
  }
};

/** A switch is off until the servers turn it on. */
export const getRemoteSwitch = (key: string): boolean => values[key] === true;

export const getJsonConfig = (key: keyof typeof RemoteConfigKey): unknown => values[key];
