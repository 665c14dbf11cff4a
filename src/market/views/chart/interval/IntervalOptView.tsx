import { ForwardArrow } from '@/component/icon/arrows';
import { Pressable, Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { DataReportTool } from '@/network/report/DataReportTool';
import { Interval } from '../../../chart/Interval';
import { IntervalGrid } from './IntervalGrid';

const rows = [
  [Interval.time, Interval.minute, Interval.minute_3, Interval.minute_5],
  [Interval.minute_15, Interval.minute_30, Interval.hour, Interval.hour_2],
  [Interval.hour_4, Interval.hour_6, Interval.hour_8, Interval.hour_12],
  [Interval.day, Interval.day_7, Interval.month],
];

interface Props {
  /** Where the sheet was opened, for the statistics. */
  from: string;
  canChangeDefault: boolean;
  interval: Interval;
  onItemSelected: (interval: Interval) => void;
  onChangeDefault: () => void;
}

/** The content of the sheet that offers every interval. */
export const IntervalOptView = ({
  from,
  canChangeDefault,
  interval,
  onItemSelected,
  onChangeDefault,
}: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const select = (chosen: Interval) => {
    DataReportTool.report('kline_interval_selected', { from, interval: chosen });
    onItemSelected(chosen);
  };
  return (
    <View style={style.sheet}>
      <Text style={style.title} role="heading">
        {st('kline_intervals')}
      </Text>
      <IntervalGrid rows={rows} selected={interval} onSelect={select} gap={8} />
      {canChangeDefault && (
        <Pressable role="button" onPress={onChangeDefault} style={style.change}>
          <Text style={style.changeText}>{st('kline_change_tabs')}</Text>
          <ForwardArrow size={20} color={theme.secondarySub} />
        </Pressable>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  sheet: { paddingHorizontal: 16, gap: 16 },
  title: { fontSize: 20, fontWeight: '600', color: t.accent },
  change: { minHeight: 48, flexDirection: 'row', alignItems: 'center' },
  changeText: { flex: 1, fontSize: 14, color: t.accent },
}));
