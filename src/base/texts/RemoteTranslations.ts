import { firstValueFrom } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { toNumberOrNaN, toRecordOrEmpty } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { staticFile } from '@/network/host/staticFile';
import { Network } from '@/network/request/Network';
import { Constants } from '@/platform/build/constants';
import { isOwnDevice } from '@/platform/device/isOwnDevice';
import { isMessages, type LanguageInfo, type Messages } from './localeData';

/** Corrected texts, published after the release of the build. */
interface Update {
  updateAt: number;
  message: Messages;
}

/** Includes the version, as later builds contain the corrections. */
const keyOf = (locale: string) => `${LocalStorageKey.KEY_REMOTE_TRANSLATIONS}${Constants.version}_${locale}`;

/** Browsers don't store corrections: in a shared one, somebody could write other texts into its storage. */
const unstoredUpdates = new Map<string, Update>();
const readUpdate = async (locale: string) =>
  isOwnDevice ? firstValueFrom(LocalStorage.getObject<Update>(keyOf(locale))) : unstoredUpdates.get(locale);
const saveUpdate = (locale: string, update: Update) => {
  if (isOwnDevice) LocalStorage.setObject(keyOf(locale), update);
  else unstoredUpdates.set(locale, update);
};

const fetchUpdate = async (locale: string): Promise<boolean> => {
  const name = `translations/${Constants.version}/${locale}`;
  const { message, updateAt } = toRecordOrEmpty(await firstValueFrom(Network.getCDN(staticFile(name))));
  const updated = toNumberOrNaN(updateAt);
  const known = await readUpdate(locale);
  if (!isMessages(message) || !(updated > (known?.updateAt ?? 0))) return false;
  saveUpdate(locale, { message, updateAt: updated });
  return true;
};

let lastCheck = { locale: '', time: 0 };

export const RemoteTranslations = {
  /** Returns a language with its corrected texts, if there are any. Otherwise, returns `info` as it is. */
  finalTranslationResolver: async (
    info: LanguageInfo,
    /** The texts of `info`. Not needed a second time. */
    _messages: Messages,
    /** All texts that are in use. Passed if the app is already running when corrections arrive, which are then added to them. */
    current?: Messages,
  ): Promise<LanguageInfo> => {
    const update = await readUpdate(info.locale);
    return isMessages(update?.message)
      ? { ...info, message: { ...info.message, ...current, ...update.message } }
      : info;
  },

  /** Loads newer texts, at most once a minute. Returns whether there were any. */
  debouncedCheckRemoteTransUpdates: (locale: string): Promise<boolean> => {
    if (lastCheck.locale === locale && Date.now() - lastCheck.time < minute) return Promise.resolve(false);
    lastCheck = { locale, time: Date.now() };
    return fetchUpdate(locale).catch(() => false);
  },
};
