import { useState } from 'react';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useInterval } from '@/component/hooks/timing';
import { now } from '@/network/clock/now';
import { second } from '@/network/clock/spans';
import { countdownText } from '@/network/date/countdownText';

/** Milliseconds between calls of `onEnd` until there is a new date. */
const retryInterval = 10 * second;

interface Props {
  /** Milliseconds since 1970. If undefined, the component renders nothing. */
  targetDate?: number;
  /** Called repeatedly after the end until `targetDate` changes. */
  onEnd?: () => void;
}

/** Hours, minutes and seconds until `targetDate`. */
export const CountdownTimer = ({ targetDate, onEnd }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const [time, setTime] = useState(now);
  const timeLeft = targetDate ? Math.max(0, targetDate - time) : 0;
  const interval = timeLeft > 0 ? second : retryInterval;
  useInterval(
    () => {
      const latest = now();
      setTime(latest);
      if (targetDate && latest >= targetDate) onEnd?.();
    },
    targetDate ? interval : undefined,
  );
  if (!targetDate) return null;
  const [h = '', m = '', s = ''] = countdownText(timeLeft).split(':');
  return <Text style={style.text}>{st('visa_day_profit_countdown', { h, m, s })}</Text>;
};

const styles = createStyles((t) => ({
  text: {
    width: '50%',
    ...font.body,
    textAlign: 'right',
    color: t.accentSub,
    fontVariant: ['tabular-nums'],
  },
}));
