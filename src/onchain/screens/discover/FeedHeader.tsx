/*
 * One line holds an optional title, the choice of the period and the filter button. It keeps no
 * state: the parent owns the period and the filters and gets changes through callbacks.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { StatisticPeriod } from '@/onchain/records/tokens';
import { FilterButton, type FilterProps } from '@/onchain/screens/lists/FilterButton';
import { DateOptionSwitcher } from './DateOptionSwitcher';

/**
 * `as const satisfies` has the compiler check each entry against `StatisticPeriod` and still keeps
 * the literal types. The order here is the order on the screen.
 */
const periods = [{ type: '1D' }, { type: '7D' }, { type: '30D' }] as const satisfies {
  type: StatisticPeriod;
}[];

/**
 * The inherited properties are handed to `FilterButton` unchanged, so a new one in `FilterProps`
 * needs no change here.
 */
interface Props extends FilterProps {
  title?: string;
  period: StatisticPeriod;
  onPeriod: (period: StatisticPeriod) => void;
}

/** Header of a trade feed, with the period of its charts and the filters. */
export const FeedHeader = ({ title, period, onPeriod, ...filterProps }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.line}>
      {title !== undefined && (
        <Text role="heading" numberOfLines={1} style={style.title}>
          {title}
        </Text>
      )}
      <DateOptionSwitcher<StatisticPeriod>
        source={periods}
        selected={{ type: period }}
        onSelect={({ type }) => onPeriod(type)}
      />
      <View style={style.end}>
        <FilterButton {...filterProps} />
      </View>
    </View>
  );
};

/**
 * The title takes the free space and is cut off if it is too long. Without a title, the automatic
 * margin of `end` still pushes the filter button to the far side.
 */
const styles = createStyles((t) => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 16 },
  title: { flex: 1, ...font.title, fontWeight: '600', color: t.accent },
  end: { marginStart: 'auto' },
}));
