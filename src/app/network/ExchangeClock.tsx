/*
 * Shows the server's time as a section that ticks once per second while the page is active.
 * `readServerTime` supplies the first value and each later one, so the dashes stay until a tick
 * finds the server's time known.
 */
import { useEffect, useState } from 'react';
import { Text } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { now } from '@/network/clock/now';
import { TimestampManager } from '@/network/clock/TimestampManager';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { NetworkDetectionItem } from './NetworkDetectionItem';

/** Undefined until the app has received the server's time. */
const readServerTime = () => (TimestampManager.state$.value === 'known' ? now() : undefined);

/** The server's time, which determines deadlines of orders and rewards. */
export const ExchangeClock = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { hour_second } = useDateFormatter();
  // Passed as a function, so React calls it for the first render only.
  const [time, setTime] = useState(readServerTime);
  const isActive = usePageActive();
  useEffect(() => {
    // When the page becomes inactive, the cleanup of the previous run clears the timer, and this
    // line keeps a new one from starting. Becoming active again starts the next timer.
    if (!isActive) return undefined;
    const timer = setInterval(() => setTime(readServerTime()), 1000);
    return () => clearInterval(timer);
  }, [isActive]);
  const title = st('network.detection.clock');
  return (
    <NetworkDetectionItem
      title={title}
      contentView={
        <Text role="timer" aria-label={title} style={style.time}>
          {time === undefined ? '--:--:--' : hour_second(time)}
        </Text>
      }
    />
  );
};

const styles = createStyles((t) => ({
  time: { ...font.body, fontVariant: ['tabular-nums'], color: t.accent },
}));
