/*
 * Renders one interval as a radio button that keeps no state of its own: a press passes the
 * interval to `onSelect`, and the outline and bold text appear once the parent passes
 * `isSelected`. A press on the selected button is reported as well.
 */
import { Pressable, Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Interval } from '@/market/chart/Interval';
import { intervalToDisplayName } from '@/market/chart/intervalToDisplayName';

interface Props {
  interval: Interval;
  isSelected: boolean;
  onSelect: (interval: Interval) => void;
}

/** Button that selects a chart interval. All buttons of a row have the same width. */
export const IntervalChoice = ({ interval, isSelected, onSelect }: Props) => {
  const style = useStyle(styles);
  return (
    <Pressable
      role="radio"
      aria-checked={isSelected}
      onPress={() => onSelect(interval)}
      style={({ pressed }) => [style.item, pressed && style.pressed, isSelected && style.outlined]}
    >
      <Text style={[style.text, isSelected && style.selected]}>
        {intervalToDisplayName(interval, useStr())}
      </Text>
    </Pressable>
  );
};

/**
 * The border is there in each state, only transparent until `outlined` colours it. Adding its 1
 * pixel on selection instead would shrink the space for the text.
 */
const styles = createStyles((t) => ({
  item: {
    flex: 1,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corner.control,
    borderWidth: 1,
    borderColor: 'transparent',
    backgroundColor: t.fill,
  },
  pressed: { opacity: 0.7 },
  outlined: { borderColor: t.velkor },
  text: { fontSize: 12, color: t.accent },
  selected: { fontWeight: '600', color: t.link },
}));
