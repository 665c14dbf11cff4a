/*
 * Shows the slippage limit of a basket and lets the user change it. A press opens a sheet with two
 * choices: the recommended limits, which apply at once, or a custom value, which is entered in a
 * second sheet. The parent holds the settings; the texts are derived from them and the
 * recommendations, and each change is reported as a complete new settings object.
 */
import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import {
  getSlippageDisplayValueBySettings,
  getSymbolSlippages,
  isWithinSlippageRange,
  type RecommendedSlippage,
  type SlippageSettings,
} from '@/bot/rebalance/slippage';
import { ChoiceRow } from '@/bot/screens/create/components/ChoiceRow';
import { SlippageType } from '@/bot/terms';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { Options } from '@/component/choice/Options';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { toast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { fallbackSlippage } from '@/market/depth/slippage';
import { openSlippageSheet } from '@/order/views/openSlippageSheet';

interface Props {
  settings: SlippageSettings;
  onChange: (settings: SlippageSettings) => void;
  /**
   * Missing as long as the parent's query has no answer.
   */
  recommendValue?: readonly RecommendedSlippage[];
  symbols: readonly Pick<ExchangeSymbol, 'base' | 'baseDisplay' | 'quote'>[];
}

/** Slippage limit: recommended per coin, or a single custom value. Limits are fractions, and 0 means no limit. */
export const SlippageRow = ({ settings, onChange, recommendValue, symbols }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // `min` and `max` describe an existing bot. Neither the request nor the displayed text uses them.
  const recommendedSettings: SlippageSettings = { min: 0, max: 0, type: SlippageType.AI, enable: true };
  const textOf = (slippageSettings: SlippageSettings) =>
    getSlippageDisplayValueBySettings({ settings: slippageSettings, recommendValue, symbols }).display;
  // Starts with the last custom value, or with `fallbackSlippage` if there is none, and with '0'
  // if the limit is off. Choosing "recommended" replaces the settings by an object without
  // `manualValue`, so an earlier custom value is forgotten then.
  const setCustom = () =>
    openSlippageSheet({
      slippage: settings.enable ? String(settings.manualValue ?? fallbackSlippage) : '0',
      precision: 4,
      onSave: (slippage) => {
        // Zero means no limit and therefore skips the range check. An empty text does the same, as
        // Number('') is 0.
        if (Number(slippage) && !isWithinSlippageRange(slippage)) {
          toast(st('rebalance_slippage_high'));
          // Keeps the sheet open.
          return false;
        }
        const manualValue = Number(slippage);
        // The spread comes first so that the fields after it win. Saving '0.005' gives a manual
        // limit of 0.005 that is enabled; saving '0' gives a manual value of 0 with `enable`
        // false, which the row treats as no limit.
        onChange({ ...recommendedSettings, type: SlippageType.MANUAL, manualValue, enable: manualValue > 0 });
        return true;
      },
    });
  // Uses the recommended settings instead of the present ones, so the sheet lists the
  // recommendation for each coin even while a custom limit is set. The names in that list are
  // looked up in `symbols` by index, which requires both lists to have the same order.
  const slippages = getSymbolSlippages({ settings: recommendedSettings, recommendValue, symbols });
  /** Closing the sheet without a choice emits nothing, so the setting stays. */
  const openOptions = () =>
    showQuestion<'recommended' | 'custom'>(presentInSheet(), ({ answer }) => (
      <SheetFrame title={st('trading_bot_advanced_slippage_control')}>
        <Options
          options={[
            {
              key: 'recommended',
              title: st('rebalance_slippage_advised'),
              text: textOf(recommendedSettings),
            },
            { key: 'custom', title: st('rebalance_slippage_own'), text: st('rebalance_slippage_own_text') },
          ]}
          // Without a limit, "custom" is selected, as the sheet for a custom value turns the limit off.
          chosen={settings.enable && settings.type === SlippageType.AI ? 'recommended' : 'custom'}
          onChoose={answer}
        />
        <Text style={style.title}>{st('rebalance_slippage_each')}</Text>
        <ParamsList
          data={slippages.map(({ base, slippage }, i) => ({
            title: symbols[i]?.baseDisplay ?? base,
            value: num(slippage, { style: 'percent', precision: 4 }),
          }))}
        />
      </SheetFrame>
    )).subscribe((choice) => {
      // Choosing "custom" changes nothing yet. Only `onSave` does, so leaving the second sheet
      // without saving keeps the previous setting.
      if (choice === 'custom') setCustom();
      else onChange(recommendedSettings);
    });
  return (
    <ChoiceRow
      title={st('trading_bot_advanced_slippage_control')}
      value={textOf(settings)}
      onPress={openOptions}
    />
  );
};

const styles = createStyles((t) => ({
  title: { marginTop: 16, marginBottom: 4, ...font.label, color: t.secondary },
}));
