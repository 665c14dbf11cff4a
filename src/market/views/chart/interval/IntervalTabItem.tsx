/*
 * Renders an interval as a tab, whose bold text and coloured underline follow the parent's
 * `selected`. A press calls `onPress` without the interval, so the caller must know which tab it
 * belongs to.
 */
import { Pressable, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Interval } from '@/market/chart/Interval';
import { intervalToDisplayName } from '@/market/chart/intervalToDisplayName';

interface Props {
  /** By default, all tabs have equal widths. */
  style?: StyleProp<ViewStyle>;
  selected: boolean;
  type: Interval;
  onPress: () => void;
  /**
   * Also removes the 6 pixels that the underline takes up: its height of 2 and its margin of 4.
   */
  disableUnderline?: boolean;
}

/** Tab for an interval above a chart. */
export const IntervalTabItem = ({ style, selected, type, onPress, disableUnderline = false }: Props) => {
  // A `style` from the caller replaces `equalWidth` as a whole, so it must bring its own height
  // and centring.
  const ownStyle = useStyle(styles);
  return (
    <Pressable role="tab" aria-selected={selected} onPress={onPress} style={style ?? ownStyle.equalWidth}>
      <Text style={[ownStyle.text, selected && ownStyle.selected]}>
        {intervalToDisplayName(type, useStr())}
      </Text>
      {!disableUnderline && <View style={[ownStyle.underline, selected && ownStyle.selectedUnderline]} />}
    </Pressable>
  );
};

const styles = createStyles((t) => ({
  equalWidth: { flex: 1, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  text: { fontSize: 12, color: t.secondary },
  selected: { fontWeight: '600', color: t.link },
  underline: { width: 12, height: 2, borderRadius: 1, marginTop: 4 },
  selectedUnderline: { backgroundColor: t.link },
}));
