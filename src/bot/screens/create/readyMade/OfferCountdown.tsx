/*
 * Draws the time left until `until` as text and redraws it each second from the device-side `now`
 * clock.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useInterval } from '@/component/hooks/timing';
import { now } from '@/network/clock/now';
import { DateUtils } from '@/network/date/DateUtils';

/** What is left of an offer, by the second. */
export const OfferCountdown = ({ until }: { until: number }) => {
  const st = useStr();
  const style = useStyle(styles);
  const [time, setTime] = useState(now);
  // Reads the clock again instead of adding 1000 to the old value, so late ticks don't add up to
  // an error.
  useInterval(() => setTime(now()), 1000);
  const { day, hour, minute, second } = DateUtils.getFormatTimeLasting(until - time);
  // `Number` turns a padded "00" into 0, which leaves the day part out, and "02" into 2.
  const days = Number(day) ? `${Number(day)}${st('grid_order_lasting_day')} ` : '';
  return (
    <Text style={style.text}>{st('offer_ends_in', { time: `${days}${hour}:${minute}:${second}` })}</Text>
  );
};

const styles = createStyles((t) => ({
  text: {
    ...font.label,
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
    color: t.link,
  },
}));
