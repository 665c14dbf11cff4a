/*
 * Shows which indicators a token's chart draws, as one tappable row that opens their settings. The
 * names come from the stored indicator settings, unless `isPlain` is set: then these are ignored
 * and volume alone is named.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { AppHapticType, hapticTrigger } from '@/component/toast/hapticTrigger';
import { Indicator } from '@/market/chart/indicators/Indicator';
import { indicatorToDisplayName } from '@/market/chart/indicators/indicatorNames';
import { useIndicatorData } from '@/market/chart/indicators/indicatorSetting';

interface Props {
  /** The user has not selected indicators for this chart yet: it shows the volume. */
  isPlain: boolean;
  /** Opens the settings for indicators. */
  onOpen: () => void;
}

/** Names of the indicators in a token's chart, with a link to their settings. */
export const TrelmIndicatorTypesView = ({ isPlain, onOpen }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { showMains, showSubs } = useIndicatorData();
  // Main indicators come first, then the sub ones. Volume takes the second place, as a sub
  // indicator.
  const groups = isPlain ? [[], [Indicator.vol]] : [showMains, showSubs];
  // Empty groups are dropped first, so that a separator stands only between two groups with names.
  // With no mains and one sub, that sub becomes group 0 and gets no line. If nothing is left, the
  // row shows a general label instead. `map` also passes the index to `indicatorToDisplayName`,
  // which matters if that function gains a second parameter.
  const names = groups.filter((group) => group.length).map((group) => group.map(indicatorToDisplayName));
  const open = () => {
    hapticTrigger(AppHapticType.selectPrice);
    onOpen();
  };
  return (
    <TouchableOpacity
      aria-label={st('kline_indicators')}
      hitSlop={{ top: 8, bottom: 8 }}
      onPress={open}
      style={style.row}
    >
      {names.map((group, i) => (
        <View key={group.join()} style={style.group}>
          {i > 0 && <View style={style.separator} />}
          <Text numberOfLines={1} style={style.title}>
            {group.join('  ')}
          </Text>
        </View>
      ))}
      {!names.length && <Text style={style.title}>{st('kline_indicators')}</Text>}
      <ChevronDown size={12} color={secondary} />
    </TouchableOpacity>
  );
};

/**
 * `alignSelf` keeps the touch area as narrow as the content, and `flexShrink` lets long names be
 * cut to one line.
 */
const styles = createStyles((t) => ({
  row: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 16,
    paddingTop: 12,
  },
  group: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  separator: { width: 1, height: 10, backgroundColor: t.frame },
  title: { flexShrink: 1, ...font.label, color: t.secondary },
}));
