import { initTimeFormat as init, type TimeFormat } from '@/network/date/dateStyle';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';

/** Where the user's choice is kept. */
export const storedTimeFormat = {
  getConfig: () => StorageUtils.getObject<TimeFormat>(LocalStorageKey.KEY_TIME_FORMAT),
  setConfig: (setting: TimeFormat) => StorageUtils.setObject(LocalStorageKey.KEY_TIME_FORMAT, setting),
};

/** Shows times as the user has chosen. */
export const initTimeFormat = () => init(storedTimeFormat);
