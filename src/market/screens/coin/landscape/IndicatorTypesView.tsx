/*
 * Draws a toggle button for each available indicator, with a divider between the two groups. Which
 * buttons exist comes from the lists of available indicators, while the stored settings only
 * decide which are highlighted. A tap goes to the toggle function of its group, and the highlight
 * follows from the changed settings. The same buttons serve both layouts, which differ only in
 * styles and scroll direction.
 */
import { ScrollView, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Indicator } from '@/market/chart/indicators/Indicator';
import { useIndicatorData } from '@/market/chart/indicators/indicatorSetting';
import { getVelkorSupportedSubIndicator } from '@/market/chart/indicators/subIndicators';
import {
  mainIndicators,
  useChangeIndicators,
} from '@/market/screens/chartSettings/indicator/visibleIndicators';
import { IndicatorToggle } from '@/market/screens/chartSettings/sheet/IndicatorToggle';

/** Height in pixels of the buttons in a row above the chart. */
export const indicatorRowHeight = 32;

/** Buttons for the indicators over the candles, then for those below: a column next to the chart, or a row above it. */
export const IndicatorTypesView = ({ isRow = false }: { isRow?: boolean }) => {
  const style = useStyle(styles);
  const { showMains, showSubs } = useIndicatorData();
  const { toggleMain, toggleSub } = useChangeIndicators();
  // Takes its arguments in two steps: the first call fixes a group's enabled indicators and toggle
  // function, and returns the function that `map` then calls for each indicator. The groups must
  // not be mixed up, as each toggle function belongs to its own list.
  const createButton =
    (enabled: Indicator[], toggle: (indicator: Indicator) => void) => (indicator: Indicator) => {
      const isOn = enabled.includes(indicator);
      return (
        <IndicatorToggle
          key={indicator}
          indicator={indicator}
          isOn={isOn}
          onToggle={toggle}
          style={isRow ? style.inRow : style.button}
          textStyle={[style.name, isOn && style.enabledName]}
        />
      );
    };
  return (
    <ScrollView
      horizontal={isRow}
      showsHorizontalScrollIndicator={false}
      style={isRow ? style.row : style.column}
      contentContainerStyle={isRow && style.rowContent}
    >
      {mainIndicators.map(createButton(showMains, toggleMain))}
      <View style={isRow ? style.rowDivider : style.divider} />
      {getVelkorSupportedSubIndicator().map(createButton(showSubs, toggleSub))}
    </ScrollView>
  );
};

/**
 * `flexGrow: 0` is needed in both layouts, since a `ScrollView` grows by default: the column would
 * become wider than 80 pixels, and the row higher than `indicatorRowHeight`. Buttons in the row
 * have exactly the row's height, and those in the column are at least 44 high.
 */
const styles = createStyles((t) => ({
  column: { width: 80, flexGrow: 0, borderStartWidth: 1, borderColor: t.divider },
  button: { minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  name: { ...font.label, color: t.secondary },
  enabledName: { fontWeight: '600', color: t.link },
  row: { height: indicatorRowHeight, flexGrow: 0 },
  rowContent: { alignItems: 'center', paddingHorizontal: 8 },
  inRow: {
    height: indicatorRowHeight,
    minWidth: 44,
    paddingHorizontal: 8,
    alignItems: 'center',
    justifyContent: 'center',
  },
  rowDivider: { width: 1, height: 12, marginHorizontal: 4, backgroundColor: t.divider },
  divider: { width: 24, height: 1, alignSelf: 'center', backgroundColor: t.divider },
}));
