import { useState } from 'react';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useInterval } from '@/component/hooks/timing';
import { now } from '@/network/clock/now';
import { second } from '@/network/clock/spans';
import { countdownText } from '@/network/date/countdownText';

/** Between two looks for what was due, and hasn't come yet. */
const pause = 10 * second;

interface Props {
  targetDate?: number;
  /** Told again and again until there is another date. */
  onEnd?: () => void;
}

/** Hours, minutes and seconds until then. */
export const CountdownTimer = ({ targetDate, onEnd }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const [time, setTime] = useState(now);
  const left = targetDate ? Math.max(0, targetDate - time) : 0;
  const pace = left > 0 ? second : pause;
  useInterval(
    () => {
      const latest = now();
      setTime(latest);
      if (targetDate && latest >= targetDate) onEnd?.();
    },
    targetDate ? pace : undefined,
  );
  if (!targetDate) return null;
  const [h = '', m = '', s = ''] = countdownText(left).split(':');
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
