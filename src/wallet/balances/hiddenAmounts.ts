import { createLiveValue } from '@/base/store/liveValue';
import { LocalStorage } from '@/network/store/LocalStorage';
import { readNow } from '@/network/store/readNow';

const key = 'KEY_ASSETS_HIDDEN';
/** Read before the first figure is drawn: what was hidden isn't seen for a moment. */
const hidden = createLiveValue(readNow(LocalStorage.get(key)) === '1');

export const toggleAmounts = () => {
  hidden.set(!hidden.get());
  LocalStorage.set(key, hidden.get() ? '1' : '0');
};

/** Whether the user doesn't want others to read amounts over the shoulder. */
export const useHiddenAmounts = hidden.use;

export const mask = '****';
