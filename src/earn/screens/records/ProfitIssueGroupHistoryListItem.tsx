/*
 * Renders one day in the list of profits, and opens its hourly records on a tap. If the day
 * contains a profit that is still to come, a second line shows when it is due and counts down to
 * it. The countdown has a component of its own, so its updates don't render the whole row again.
 */
import Clock from 'lucide-react-native/icons/clock';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useServerTime } from '@/component/hooks/timing';
import { ForwardArrow } from '@/component/icon/arrows';
import type { ProfitDay } from '@/earn/records/earnRecord';
import type { ProductReference } from '@/earn/screens/product/ProductPageConfig';
import { ProfitDayLine } from '@/earn/views/ProfitDayLine';
import { second } from '@/network/clock/spans';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { DateUtils } from '@/network/date/DateUtils';

/** Time of the next profit, with a countdown. */
const NextProfit = ({ time }: { time: number }) => {
  // Calls `useServerTime` here and not in the row, so that days without an upcoming profit have no
  // timer.
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { year_second } = useDateFormatter();
  // `second` is the interval of updates.
  const parts = DateUtils.getFormatTimeLasting(time - useServerTime(second));
  // The parts are texts, hence the comparison with '00'. With less than a day left, 03, 05 and 09
  // become 03:05:09. From one day on, a translated text receives all parts, including the days.
  const countdown =
    parts.day === '00'
      ? [parts.hour, parts.minute, parts.second].join(':')
      : st('fm_staking_next_issue_time_diff', parts);
  return (
    <View style={style.line}>
      <Clock size={12} color={secondary} />
      <Text style={[style.quiet, style.words]}>
        {st('earn_records_next', { time: `${year_second(time)} (${countdown})` })}
      </Text>
    </View>
  );
};

/**
 * The coin is passed separately, as `subject` only identifies the product for the route.
 */
interface Props {
  subject: ProductReference;
  coin: string;
  day: ProfitDay;
}

/** Profit of one day. A tap shows it by the hour. */
export const ProfitIssueGroupHistoryListItem = ({ subject, coin, day }: Props) => {
  const style = useStyle(styles);
  // Undefined for days without an upcoming profit, which then have no second line. A time that is
  // `NaN` hides the line as well, as there would be nothing to count down to. The route declares
  // its timestamp as a text, hence the conversion of the day's time.
  const nextProfit = day.records.find(({ op_type }) => op_type === 'next_profit');
  return (
    <TouchableOpacity
      role="button"
      onPress={() => navigate('FMProfitRecordDetailPage', { ...subject, timestamp: String(day.time) })}
      style={style.day}
    >
      <ProfitDayLine day={day} coin={coin} Arrow={ForwardArrow} />
      {nextProfit && !Number.isNaN(nextProfit.time) && <NextProfit time={nextProfit.time} />}
    </TouchableOpacity>
  );
};

/**
 * `words` takes the width that the icon leaves, so that a long text wraps beside it instead of
 * running out of the row.
 */
const styles = createStyles((t) => ({
  day: {
    minHeight: 56,
    justifyContent: 'center',
    gap: 8,
    paddingVertical: 12,
    borderBottomWidth: 1,
    borderColor: t.divider,
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  words: { flex: 1 },
  quiet: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
