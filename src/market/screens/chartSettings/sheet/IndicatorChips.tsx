/*
 * Renders a titled group of chips without any state of its own. Which chips are on follows from
 * `enabledIndicators`, and a press goes up through `IndicatorToggle` to the owner of that list.
 * The chips keep the order of `indicators`, so switching one doesn't move it within the group.
 */
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Indicator } from '@/market/chart/indicators/Indicator';
import { IndicatorToggle } from './IndicatorToggle';

interface Props {
  title: string;
  indicators: Indicator[];
  /**
   * Entries that are not in `indicators` have no chip here.
   */
  enabledIndicators: Indicator[];
  onToggle: (indicator: Indicator) => void;
}

/** A group of indicators that can be switched on and off. */
export const IndicatorChips = ({ title, indicators, enabledIndicators, onToggle }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.section}>
      <Text style={style.title}>{title}</Text>
      <View role="group" aria-label={title} style={style.chips}>
        {indicators.map((indicator) => {
          const isOn = enabledIndicators.includes(indicator);
          return (
            <IndicatorToggle
              key={indicator}
              indicator={indicator}
              isOn={isOn}
              onToggle={onToggle}
              style={style.touch}
              textStyle={[style.chip, isOn && style.enabledChip]}
            />
          );
        })}
      </View>
    </View>
  );
};

/**
 * A chip is 32 high at the default text size (a line of 30 and two borders) within a touch area of
 * 44, which leaves 12 between wrapped rows without a row gap. The border of a chip that is off is
 * transparent rather than missing, so that switching it on adds no height.
 */
const styles = createStyles((t) => ({
  section: { gap: 4 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  chips: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 8 },
  touch: { minHeight: 44, justifyContent: 'center' },
  chip: {
    paddingHorizontal: 12,
    borderRadius: corner.control,
    borderWidth: 1,
    borderColor: 'transparent',
    overflow: 'hidden',
    fontSize: 12,
    lineHeight: 30,
    color: t.secondary,
    backgroundColor: t.fill,
  },
  enabledChip: { borderColor: t.accent, color: t.accent, fontWeight: '600' },
}));
