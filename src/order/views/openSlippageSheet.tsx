import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ErrorText } from '@/component/text/ErrorText';
import { fallbackSlippage } from '@/market/depth/slippage';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Suggested limits next to the recommended one, as fractions of the price. */
const DEFAULT_SLIPPAGE_VALUES = [0.0005, 0.005, 0.01, 0.05];

/** Higher limits are probably typing errors, so they show a warning. Fraction of the price. */
const warningLimit = 0.05;

const percentOf = (fraction: Numeric) => new SafeDecimal(fraction).times(100).toFixed();

interface Props {
  /** Fraction of the price; "0" for no limit. */
  slippage: string;
  /** Recommended limit; `undefined` while loading. */
  recommended?: string;
  /** Decimals of the typed percentage. */
  precision?: number;
  /** Explains a limit further. */
  noteFor?: (slippage: string) => string;
  /**
   * `slippage` is "0" if the user has turned the limit off, `enteredLimit` the value of the field in any case. The sheet closes
   * if this returns true.
   */
  onSave: (slippage: string, enteredLimit: string) => boolean | Promise<boolean>;
}

const SlippageSheet = ({
  slippage,
  recommended,
  precision = 2,
  noteFor,
  onSave,
  onClose,
}: Props & { onClose: () => void }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const [isLimitOn, setOn] = useState(Number(slippage) > 0);
  const [percent, setPercent] = useState(
    percentOf(Number(slippage) > 0 ? slippage : (recommended ?? fallbackSlippage)),
  );
  const [isSaving, setSaving] = useState(false);
  const enteredSlippage = new SafeDecimal(percent).div(100);
  const suggestions = [
    ...new Set([...(recommended ? [Number(recommended)] : []), ...DEFAULT_SLIPPAGE_VALUES]),
  ].toSorted((a, b) => a - b);
  const save = async () => {
    setSaving(true);
    const isSaved = await onSave(isLimitOn ? enteredSlippage.toFixed() : '0', enteredSlippage.toFixed());
    setSaving(false);
    if (isSaved) onClose();
  };
  return (
    <SheetFrame
      title={st('slippage_limit')}
      onClose={onClose}
      actions={[
        {
          text: st('word_save'),
          onPress: () => void save(),
          loading: isSaving,
          disabled: isLimitOn && !enteredSlippage.greaterThan(0),
        },
      ]}
    >
      <View style={style.row}>
        <Text style={style.text}>{st(isLimitOn ? 'slippage_limit_text' : 'slippage_limit_high')}</Text>
        <VelkorSwitch aria-label={st('slippage_limit')} value={isLimitOn} onValueChange={setOn} />
      </View>
      {isLimitOn && (
        <>
          <TradeInputV2
            label={st('slippage_limit')}
            value={percent}
            onTextChanged={setPercent}
            precision={precision}
            maxValue={100}
            suffix="%"
          />
          <View style={style.parts}>
            <FractionPicker
              label={st('slippage_limit')}
              kind="tradeButton"
              shares={suggestions}
              share={enteredSlippage.toNumber()}
              onChange={(fraction) => setPercent(percentOf(fraction))}
            />
          </View>
          {recommended && (
            <Text style={style.note}>
              {st('slippage_limit_advised', {
                percent: num(recommended, { style: 'percent', precision: 2 }),
              })}
            </Text>
          )}
          {noteFor && <Text style={style.note}>{noteFor(enteredSlippage.toFixed())}</Text>}
          {enteredSlippage.greaterThan(warningLimit) && (
            <ErrorText style={style.warning}>{st('slippage_limit_high')}</ErrorText>
          )}
        </>
      )}
    </SheetFrame>
  );
};

/** Sheet to set how far from the current price an order may trade. */
export const openSlippageSheet = (props: Props) => {
  const close = openSheet(<SlippageSheet {...props} onClose={() => close()} />);
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 16, marginBottom: 16 },
  text: { flex: 1, ...font.body, color: t.secondary },
  parts: { marginTop: 12 },
  note: { marginTop: 12, ...font.label, color: t.secondary },
  warning: { marginTop: 12, ...font.body, color: t.error },
}));
