import { Text } from 'react-native';
import { daysOrHours } from '@/base/texts/spanText';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useServerTime } from '@/component/hooks/timing';
import { day, second } from '@/network/clock/spans';
import { countdownText } from '@/network/date/countdownText';

/** Countdown to the end of a campaign, such as "2d 03:12:44". `until`: server time in milliseconds. */
export const CampaignCountdown = ({ until }: { until: number }) => {
  const st = useStr();
  const style = useStyle(styles);
  const time = useServerTime(second);
  const remaining = until - time;
  // The page also stays open after the end if the campaign has no start time.
  if (remaining <= 0) return null;
  const days = remaining < day ? '' : `${daysOrHours(remaining)} `;
  return (
    <Text style={style.text}>{st('offer_ends_in', { time: days + countdownText(remaining % day) })}</Text>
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
