import { StorageUtils } from '@/network/store/StorageUtils';
import { stringEnum } from '@/network/stringEnum';
import { isRecord } from '@/network/values';
import { serverOrigin } from '@/platform/build/serverOrigin';

/** Settings that aren't switches. `hide_info_referrals` lists codes of inviters that are hidden from the users they invited. */
export const RemoteConfigKey = stringEnum('hide_info_referrals');

const storedKey = 'remote_config';

/** Starts with the values of the last run, as some are needed before the current ones have loaded. */
let values = StorageUtils.getObject<Record<string, unknown>>(storedKey) ?? {};

/** Loads the remote switches and settings. Despite its name, it requests them from the exchange's own server. */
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

/** Keys are the names of switches on the server. They are off by default. */
export const getRemoteSwitch = (key: string): boolean => values[key] === true;

/** Undefined if the server omits the setting. Not validated. */
export const getJsonConfig = (key: keyof typeof RemoteConfigKey): unknown => values[key];
