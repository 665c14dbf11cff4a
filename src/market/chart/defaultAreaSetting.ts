import { LocalStorage } from '@/base/store/LocalStorage';
import { persistSlice } from '@/base/store/persistSlice';
import { actionName, defineSlice, dispatch, isAction } from '@/base/store/store';
import { isRecord } from '@/network/values';
import { Interval } from './Interval';

/** The five intervals shown as tabs above a chart. */
export interface DefaultAreaSetting {
  default1: Interval;
  default2: Interval;
  default3: Interval;
  default4: Interval;
  default5: Interval;
}

const CHANGED = actionName<Partial<DefaultAreaSetting>>('default_area_setting_changed');
const storedKey = 'KEY_DEFAULT_AREA_SETTING';
const defaults: DefaultAreaSetting = {
  default1: Interval.minute_15,
  default2: Interval.hour,
  default3: Interval.hour_4,
  default4: Interval.day,
  default5: Interval.day_7,
};

const knownIntervals = new Set<unknown>(Object.values(Interval));
const isValidEntry = ([slot, interval]: [string, unknown]) =>
  slot in defaults && knownIntervals.has(interval);

export const defaultAreaSetting = defineSlice(
  'defaultAreaSetting',
  defaults,
  (state, action): DefaultAreaSetting => {
    if (!isAction(action, CHANGED) || !isRecord(action.data)) return state;
    return { ...state, ...Object.fromEntries(Object.entries(action.data).filter(isValidEntry)) };
  },
);
persistSlice(defaultAreaSetting, (setting) => LocalStorage.setObject(storedKey, setting));

export const changeDefaultAreaSetting = (setting: Partial<DefaultAreaSetting>) => dispatch(CHANGED, setting);

/** Loads the stored setting. */
export const initDefaultAreaSetting = () => {
  LocalStorage.getObject<DefaultAreaSetting>(storedKey).subscribe((stored) => {
    if (stored) changeDefaultAreaSetting(stored);
  });
};
