import { useEffect, useState } from 'react';
import { DateFormatter } from './DateFormatter';
import { dateStyle, initTimeFormat, type TimeFormat } from './dateStyle';
import { hmsOptions, defaultDateFormat, ymdOptions } from './formats';

const defaultFormat = () => ({ YMDFormat: defaultDateFormat(dateStyle.read().lang), HMSFormat: 'HH:mm:ss' });

/** Returns the given time, or the current one, updated every second. */
const useDefaultDisplayTime = (displayTime?: number): number => {
  const [time, setTime] = useState(Date.now);
  const isTicking = displayTime === undefined;
  useEffect(() => {
    if (!isTicking) return undefined;
    const timer = setInterval(() => setTime(Date.now()), 1000);
    return () => clearInterval(timer);
  }, [isTicking]);
  return displayTime ?? time;
};

/** Reads and stores the user's selection. */
interface SettingOptions {
  getConfig: () => TimeFormat | undefined;
  setConfig: (setting: TimeFormat) => void;
}

/** Options of the time format page, and the current selection. */
const useTimeFormatSetting = ({ getConfig, setConfig }: SettingOptions) => {
  const [setting, setSetting] = useState<TimeFormat>(() => getConfig() ?? {});
  const change = (choice: TimeFormat) => {
    const next = { ...defaultFormat(), ...setting, ...choice };
    setSetting(next);
    setConfig(next);
    // Applies the format to all dates in the app.
    void initTimeFormat({ getConfig: () => next });
  };
  return {
    setting: { ...defaultFormat(), ...setting },
    change,
    ymdFormats: Object.keys(ymdOptions),
    hmsFormats: Object.keys(hmsOptions),
  };
};

export const TimeFormatSetting = {
  useTimeFormatSetting,
  initTimeFormat,
  useDefaultDisplayTime,
  useDisplayTime: ({ displayTime }: { displayTime?: number }): string => {
    const time = useDefaultDisplayTime(displayTime);
    return DateFormatter.useDateFormatter()(time, 'YEAR_SECOND');
  },
};
