/*
 * Lets the user choose the slippage limit of a swap: the recommended one, a preset or a typed
 * number. The limit itself belongs to the parent and comes back through `slippage`; the component
 * just remembers whether the text field or one of the buttons is in use. That memory is set at
 * mounting and by the user's input, not by later changes of the props. A hint below the controls
 * is derived anew from the limit and the recommendation at each rendering.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { type Translate, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { NumberInput } from '@/component/form/number/NumberInput';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isSlippageAllowed, MAX_SLIPPAGE, MIN_SLIPPAGE, NORMAL_SLIPPAGE } from '@/onchain/swap/settings';
import { useWalletColors } from '@/onchain/views/brand';
import { WarningHintView } from '@/onchain/views/WarningHintView';

interface Props {
  /** Percent. `undefined` for the recommended limit, empty while the user clears the field. */
  slippage?: string;
  /**
   * Percent, like `slippage`. While it is undefined, the hints calculate with 0 and the title line
   * shows no value.
   */
  recommended?: string;
  /**
   * Gets `undefined` for the recommended limit, or the text as typed, which may be empty or out of
   * bounds. The parent has to check it before use.
   */
  onChange: (slippage: string | undefined) => void;
}

/**
 * Percent, as strings, because they are compared with `slippage` by `===`. A stored '1.0' would
 * therefore count as a typed value, not as the first preset.
 */
const presets = ['1', '3'];

/**
 * Returns the first hint that applies, or undefined. With a recommendation of 5, a limit of 4 is
 * reported as too low, while for 12 the excess of 7 is compared with `NORMAL_SLIPPAGE`.
 */
const hintOf = (st: Translate, { slippage, recommended }: Props) => {
  // Covers both the recommended limit (`undefined`) and a cleared field (empty), neither of which
  // needs a hint.
  if (!slippage) return undefined;
  // Comes before the comparisons, so that a forbidden value is answered with the bounds and not
  // with advice to raise or lower it.
  if (!isSlippageAllowed(slippage))
    return st('onchain_slippage_bounds', { min: MIN_SLIPPAGE, max: MAX_SLIPPAGE });
  const percent = new SafeDecimal(slippage);
  if (percent.lessThan(recommended ?? 0)) return st('trade_wallet_swap_try_higher_slippage');
  // Some tokens take a tax on each trade, which the limit has to cover. The recommended limit does, so only the part above it can
  // be too high.
  if (percent.minus(recommended ?? 0).greaterThan(NORMAL_SLIPPAGE))
    return st('trade_wallet_slippage_too_high', { slippage: `${slippage}%` });
  return undefined;
};

/** Selects how far the price may change until the swap is executed. */
export const SlippageChoice = ({ slippage, recommended, onChange }: Props) => {
  const st = useStr();
  const num = useNum();
  // The percent style multiplies by 100, hence the division: '3' becomes 0.03 and is displayed as
  // 3%.
  const percent = (value: string) => num(new SafeDecimal(value).div(100), { style: 'percent' });
  const style = useStyle(styles);
  const { amber, amberGround } = useWalletColors();
  const selectedStyle = { borderColor: amber, backgroundColor: amberGround };
  // A typed value stays in the field, even if it equals a preset while the user is typing.
  const [isCustom, setCustom] = useState(slippage !== undefined && !presets.includes(slippage));
  // Leaving the custom mode also empties the text field, as it shows `slippage` only in that mode.
  const selectPreset = (value: string | undefined) => {
    setCustom(false);
    onChange(value);
  };
  // Clearing the field passes on an empty text and keeps the custom mode, so the choice doesn't
  // jump back to the recommended limit while the user is retyping.
  const enterLimit = (text: string) => {
    setCustom(true);
    onChange(text);
  };
  const hint = hintOf(st, { slippage, recommended, onChange });
  const choices = [
    { value: undefined, title: st('onchain_slippage_auto') },
    ...presets.map((value) => ({ value, title: percent(value) })),
  ];
  return (
    <View style={style.view}>
      <View style={style.titleLine}>
        <View>
          <DottedUnderlineText
            value={st('onchain_slippage')}
            tip={st('onchain_slippage_tip')}
            textStyle={style.title}
          />
        </View>
        {slippage === undefined && recommended !== undefined && (
          <Text style={style.recommended}>{percent(recommended)}</Text>
        )}
      </View>
      <View style={style.row}>
        <View role="radiogroup" aria-label={st('onchain_slippage')} style={style.choices}>
          {choices.map(({ value, title }) => {
            // The custom mode rules out a selected button: with a typed '3', the field shows the
            // number and the 3% button stays unselected.
            const isSelected = !isCustom && value === slippage;
            return (
              <TouchableOpacity
                key={title}
                role="radio"
                aria-checked={isSelected}
                onPress={() => selectPreset(value)}
                style={[style.choice, isSelected && selectedStyle]}
              >
                <Text numberOfLines={1} style={[style.choiceText, isSelected && { color: amber }]}>
                  {title}
                </Text>
              </TouchableOpacity>
            );
          })}
        </View>
        <NumberInput
          aria-label={st('onchain_slippage_own')}
          placeholder={st('onchain_slippage_other')}
          value={isCustom ? (slippage ?? '') : ''}
          precision={2}
          onTextChanged={enterLimit}
          rightText="%"
          style={[style.customField, isCustom && { borderColor: amber }]}
          inputStyle={style.customText}
        />
      </View>
      {hint !== undefined && (
        <WarningHintView message={hint} isRedHighlight={!isSlippageAllowed(slippage ?? '')} />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  view: { gap: 8 },
  titleLine: { height: 32, flexDirection: 'row', alignItems: 'center' },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  recommended: { marginStart: 'auto', ...font.body, color: t.secondary },
  row: { flexDirection: 'row', gap: 8 },
  choices: { flex: 1, flexDirection: 'row', gap: 8 },
  choice: {
    flex: 1,
    height: 46,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: corner.control,
    borderColor: t.frame,
  },
  choiceText: { ...font.body, fontWeight: '600', color: t.accent },
  customField: { width: 104, height: 46, borderRadius: corner.control },
  customText: { fontSize: 14 },
}));
