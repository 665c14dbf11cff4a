import { $st, type Translate } from '@/base/texts/translate';
import { Interval } from './Interval';

const counted = {
  second: [Interval.second],
  minute: [Interval.minute, Interval.minute_3, Interval.minute_5, Interval.minute_15, Interval.minute_30],
  hour: [Interval.hour, Interval.hour_2, Interval.hour_4, Interval.hour_6, Interval.hour_8, Interval.hour_12],
  day: [Interval.day],
  month: [Interval.month],
  year: [Interval.year],
};

/** The text of an interval's tab. */
export const intervalToDisplayName = (interval: Interval, translate: Translate = $st): string => {
  if (interval === Interval.latestTrade) return translate('trading_view_interval_tab_latestTrade');
  if (interval === Interval.time) return translate('trading_view_interval_tab_time');
  if (interval === Interval.all) return translate('trading_view_interval_tab_all');
  if (interval === Interval.day_7) return translate('trading_view_interval_tab_week', { interval: 1 });
  const units = Object.keys(counted) as (keyof typeof counted)[];
  const unit = units.find((name) => counted[name].includes(interval));
  if (!unit) throw new Error('unknown interval');
  return translate(`trading_view_interval_tab_${unit}`, { interval: parseInt(interval, 10) });
};
