import { useState } from 'react';
import { defaultIndicatorSetting, type IndicatorSetting } from '@/market/chart/indicators/indicatorSetting';
import { LocalStorage } from '@/network/store/LocalStorage';

const storedKey = 'KEY_TRELM_INDICATOR_STATUS';

const setTrelmIndicatorStatus = () => LocalStorage.set(storedKey, '1');

const getTrelmIndicatorStatus = (): boolean => {
  let hasChosen = false;
  LocalStorage.get(storedKey).subscribe({
    next: (status) => {
      hasChosen = Boolean(status);
    },
    error: () => {},
  });
  return hasChosen;
};

const chosenKeys = ['main', 'sub1', 'sub2', 'showMains', 'showSubs'] as const;
const isChosen = (setting: IndicatorSetting) =>
  chosenKeys.some((key) => String(setting[key]) !== String(defaultIndicatorSetting[key]));

/** Whether the user has ever chosen indicators: until then, the chart of a token is kept plain. */
export const useUserIndicatorSetting = (setting: IndicatorSetting) => {
  const [hasChosen, setChosen] = useState(getTrelmIndicatorStatus);
  // Whoever puts everything back as it was has still chosen.
  if (!hasChosen && isChosen(setting)) setChosen(true);
  return {
    hasChosen,
    /** The settings open: from now on the chart shows what they say. */
    choose: () => {
      setTrelmIndicatorStatus();
      setChosen(true);
    },
  };
};
