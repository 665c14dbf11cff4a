/*
 * Draws a card with the ticking time, a placeholder or a failure with a retry button, depending on
 * the clock's state. The time and the retry both come from useExchangeTime; this component adds
 * the layout and ends a launch measurement.
 */
import { useEffect } from 'react';
import { Pressable, Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { PerfReportKey, PerfReportTool } from '@/network/report/PerfReportTool';
import { useExchangeTime } from '../../home/useExchangeTime';

/** The exchange's time, by which orders and rewards are counted. */
export const ExchangeClock = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { hour_second } = useDateFormatter();
  const { state, time, reload } = useExchangeTime();
  // Any state other than "known" and "failed" shows dashes, so a time that the exchange hasn't
  // confirmed is never displayed.
  const isKnown = state === 'known';
  // The trace ends after the render that shows a real time, not when the card mounts with dashes.
  // It depends on the flag alone, so the ticks of each second don't run it again.
  useEffect(() => {
    if (isKnown) PerfReportTool.stopTrace(PerfReportKey.LAUNCH_HOME_PAGE_DATA_SHOW);
  }, [isKnown]);
  return (
    <View style={style.card}>
      <Text style={style.label}>{st('home_exchange_time')}</Text>
      {state === 'failed' ? (
        <>
          <Text style={style.problem} role="alert">
            {st('home_time_failed')}
          </Text>
          <Pressable role="button" onPress={reload} style={style.retry}>
            <Text style={style.retryText}>{st('common_try_again')}</Text>
          </Pressable>
        </>
      ) : (
        <Text style={style.time} role="timer" aria-label={st('home_exchange_time')}>
          {isKnown ? hour_second(time) : '--:--:--'}
        </Text>
      )}
    </View>
  );
};

/**
 * Digits of equal width keep the time from shifting with each tick. The retry button is 44 high,
 * though its text is much smaller, to be easy to press.
 */
const styles = createStyles((t) => ({
  card: { padding: 16, borderRadius: 12, backgroundColor: t.bgInfo },
  label: { fontSize: 12, color: t.secondary },
  time: {
    alignSelf: 'flex-start',
    fontSize: 28,
    lineHeight: 36,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
    marginTop: 4,
  },
  problem: { fontSize: 14, lineHeight: 20, color: t.accent, marginTop: 8 },
  retry: { height: 44, justifyContent: 'center', alignSelf: 'flex-start' },
  retryText: { fontSize: 14, fontWeight: '600', color: t.accent, textDecorationLine: 'underline' },
}));
