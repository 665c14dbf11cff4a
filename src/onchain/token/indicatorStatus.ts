import { useState } from 'react';
import { LocalStorage } from '@/base/store/LocalStorage';
import { defaultIndicatorSetting, type IndicatorSetting } from '@/market/chart/indicators/indicatorSetting';

const storedKey = 'KEY_TRELM_INDICATOR_STATUS';

const setTrelmIndicatorStatus = () => LocalStorage.set(storedKey, '1');

const getTrelmIndicatorStatus = (): boolean => {
  let hasChosen = false;
  // Emits at once, before the function returns.
  LocalStorage.get(storedKey).subscribe({
    next: (status) => {
      hasChosen = Boolean(status);
    },
    error: () => {},
  });
  return hasChosen;
};

const comparedKeys = ['main', 'sub1', 'sub2', 'showMains', 'showSubs'] as const;
const isCustomized = (setting: IndicatorSetting) =>
  comparedKeys.some((key) => String(setting[key]) !== String(defaultIndicatorSetting[key]));

/** Whether the user has ever changed the indicators. Until then, token charts have none. */
export const useUserIndicatorSetting = (setting: IndicatorSetting) => {
  const [hasChosen, setChosen] = useState(getTrelmIndicatorStatus);
  // Stays true if the user restores the defaults.
  if (!hasChosen && isCustomized(setting)) setChosen(true);
  return {
    hasChosen,
    /** Call this when the user opens the settings, so that the chart shows the selected indicators. */
    choose: () => {
      setTrelmIndicatorStatus();
      setChosen(true);
    },
  };
};
