import { firstValueFrom } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { Constants } from '@/platform/build/constants';

const key = LocalStorageKey.USER_INSTALL_APP_VERSION;

/** The version of the first installation. */
export const Env = {
  init: () => {
    LocalStorage.get(key).subscribe({
      next: (version) => {
        if (!version) LocalStorage.set(key, Constants.version);
      },
      // The next start tries again.
      error: () => {},
    });
  },
  /** Whether the app hasn't been updated since its first installation. */
  checkCurrentIsNewApp: async (): Promise<boolean> => {
    const version = await firstValueFrom(LocalStorage.get(key));
    return !version || version === Constants.version;
  },
};
