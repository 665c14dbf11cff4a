import { StorageUtils } from '@/network/store/StorageUtils';
import { stringEnum } from '@/network/stringEnum';
import { isRecord } from '@/network/values';
import { serverOrigin } from '@/platform/build/serverOrigin';

export const RemoteConfigKey = stringEnum('hide_info_referrals');

const storedKey = 'remote_config';

/** Starts with the values of the last run, as some are needed before the current ones have loaded. */
let values = StorageUtils.getObject<Record<string, unknown>>(storedKey) ?? {};

/** Loads the remote switches. */
export const initFirebaseRemoteConfig = async () => {
  try {
    const reply = await fetch(`${serverOrigin()}/reportHost/config`);
    const fetched: unknown = await reply.json();
    if (!reply.ok || !isRecord(fetched)) return;
    values = fetched;
    StorageUtils.setObject(storedKey, fetched);
  } catch {
    // Ignored: the stored values stay in use.
  }
};

/** Switches are off by default. */
export const getRemoteSwitch = (key: string): boolean => values[key] === true;

export const getJsonConfig = (key: keyof typeof RemoteConfigKey): unknown => values[key];
