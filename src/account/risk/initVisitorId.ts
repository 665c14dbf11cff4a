import { random32String } from '@/platform/proof/random';
import { keyValueStore } from '@/platform/store/keyValueStore';

const key = 'KEY_FPP_DID';

/** Creates an id of this device if no fingerprint service has set one. Called once at start. */
export const initVisitorId = () => {
  if (!keyValueStore.get(key)) keyValueStore.set(key, random32String());
};
