import { TimeFormatSetting, type TimeFormat } from '@/network/date/TimeFormatSetting';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';

const getConfig = () => StorageUtils.getObject<TimeFormat>(LocalStorageKey.KEY_TIME_FORMAT);
const setConfig = (setting: TimeFormat) => StorageUtils.setObject(LocalStorageKey.KEY_TIME_FORMAT, setting);

/** Shows times as the user has chosen. */
export const initTimeFormat = () => TimeFormatSetting.initTimeFormat({ getConfig });

export const useTimeFormatSetting = () => TimeFormatSetting.useTimeFormatSetting({ getConfig, setConfig });
