import { useState } from 'react';
import { LocalStorage } from '@/base/store/LocalStorage';
import { defaultIndicatorSetting, type IndicatorSetting } from '@/market/chart/indicators/indicatorSetting';

const storedKey = 'KEY_TRELM_INDICATOR_STATUS';

/** Saves that the user has opened the indicator settings of a token chart. "Trelm" is the on-chain wallet. */
const setTrelmIndicatorStatus = () => LocalStorage.set(storedKey, '1');

const getTrelmIndicatorStatus = (): boolean => {
  let hasOpenedSettings = false;
  // Emits at once, before the function returns.
  LocalStorage.get(storedKey).subscribe({
    next: (status) => {
      hasOpenedSettings = Boolean(status);
    },
    error: () => {},
  });
  return hasOpenedSettings;
};

const comparedKeys = ['main', 'sub1', 'sub2', 'showMains', 'showSubs'] as const;
const isCustomized = (setting: IndicatorSetting) =>
  comparedKeys.some((key) => String(setting[key]) !== String(defaultIndicatorSetting[key]));

/** Token charts have no indicators until the user has opened their settings, or has changed those that all charts share. */
export const useUserIndicatorSetting = (setting: IndicatorSetting) => {
  const [hasIndicators, setHasIndicators] = useState(getTrelmIndicatorStatus);
  // Not saved: applies until this chart is closed, even if the user restores the defaults.
  if (!hasIndicators && isCustomized(setting)) setHasIndicators(true);
  return {
    hasIndicators,
    /** Call this when the user opens the settings. From then on, token charts show the selected indicators. */
    onSettingsOpened: () => {
      setTrelmIndicatorStatus();
      setHasIndicators(true);
    },
  };
};
