import { ScrollView, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Indicator } from '@/market/chart/indicators/Indicator';
import { useIndicatorData } from '@/market/chart/indicators/indicatorSetting';
import { getVelkorSupportedSubIndicator } from '@/market/chart/indicators/subIndicators';
import { mainIndicators, useChangeIndicators } from '../../chartSettings/indicator/shownIndicators';
import { IndicatorToggle } from '../../chartSettings/sheet/IndicatorToggle';

/** The indicators of a chart in a column beside it. */
export const IndicatorTypesView = () => {
  const style = useStyle(styles);
  const { showMains, showSubs } = useIndicatorData();
  const { toggleMain, toggleSub } = useChangeIndicators();
  const buttonOf = (shown: Indicator[], toggle: (indicator: Indicator) => void) => (indicator: Indicator) => {
    const isOn = shown.includes(indicator);
    return (
      <IndicatorToggle
        key={indicator}
        indicator={indicator}
        isOn={isOn}
        onToggle={toggle}
        style={style.button}
        textStyle={[style.name, isOn && style.chosen]}
      />
    );
  };
  return (
    <ScrollView style={style.column}>
      {mainIndicators.map(buttonOf(showMains, toggleMain))}
      <View style={style.divider} />
      {getVelkorSupportedSubIndicator().map(buttonOf(showSubs, toggleSub))}
    </ScrollView>
  );
};

const styles = createStyles((t) => ({
  column: { width: 80, flexGrow: 0, borderStartWidth: 1, borderColor: t.divider },
  button: { minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  name: { ...font.label, color: t.secondary },
  chosen: { fontWeight: '600', color: t.link },
  divider: { width: 24, height: 1, alignSelf: 'center', backgroundColor: t.divider },
}));
