import { random32String } from '@/platform/proof/random';
import { keyValueStore } from '@/platform/store/keyValueStore';

const key = 'KEY_FPP_DID';

/** Names this phone for the servers where no device-fingerprint service has named it. Runs once at start. */
export const initVisitorId = () => {
  if (!keyValueStore.get(key)) keyValueStore.set(key, random32String());
};
