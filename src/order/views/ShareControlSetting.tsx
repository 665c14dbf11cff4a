/*
 * Offers two tabs for the control type and shows a sample of the selected one below. Selecting a
 * tab writes the preference, and the value read back from it sets both the tab and the sample.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { SetAppPreferences, useAppPreferences } from '@/order/choices/appPreferences';

/**
 * The order must match the tab titles below, as positions link the two: `tradeButton` is at index
 * 1, so the second tab stores it. An index outside the list stores `slider`.
 */
const controlTypes = ['slider', 'tradeButton'] as const;

interface Props {
  /** Spot and futures have separate settings. */
  name: 'percentageRateSetting' | 'futuresPercentageRateSetting';
}

/** Lets the user choose how to pick a percentage of the balance, with a preview. */
export const ShareControlSetting = ({ name }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const kind = useAppPreferences(name);
  return (
    <View style={style.setting}>
      <Text style={style.title}>{st('percentage_rate_setting')}</Text>
      <SliderTopBar
        items={[{ title: st('trade_slider') }, { title: st('trade_button') }]}
        index={controlTypes.indexOf(kind)}
        onSelected={(index) => SetAppPreferences(name, controlTypes[index] ?? 'slider')}
      />
      <View aria-hidden style={style.preview}>
        <FractionPicker label="" share={0.5} kind={kind} onChange={() => {}} />
      </View>
    </View>
  );
};

/**
 * `pointerEvents: 'none'` keeps touches from the sample, whose `onChange` does nothing.
 */
const styles = createStyles((t) => ({
  title: { ...font.large, color: t.accent },
  setting: { gap: 12, paddingTop: 16 },
  preview: { pointerEvents: 'none' },
}));
