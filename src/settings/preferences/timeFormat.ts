import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { initTimeFormat as init, type TimeFormat } from '@/network/date/dateStyle';
import { StorageUtils } from '@/network/store/StorageUtils';

export const storedTimeFormat = {
  getConfig: () => StorageUtils.getObject<TimeFormat>(LocalStorageKey.KEY_TIME_FORMAT),
  setConfig: (setting: TimeFormat) => StorageUtils.setObject(LocalStorageKey.KEY_TIME_FORMAT, setting),
};

/** Applies the stored time format at the start of the app. */
export const initTimeFormat = () => init(storedTimeFormat);
