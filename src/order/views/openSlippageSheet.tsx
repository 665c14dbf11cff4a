import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SharePicker } from '@/component/choice/SharePicker';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ErrorText } from '@/component/text/ErrorText';
import { usualSlippage } from '@/market/depth/slippage';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** What is offered beside the recommended one, as parts of the price. */
const DEFAULT_SLIPPAGE_VALUES = [0.0005, 0.005, 0.01, 0.05];

/** Beyond this part of the price, a slip of the finger is more likely than a wish. */
const usualMost = 0.05;

const percentOf = (part: Numeric) => new SafeDecimal(part).times(100).toFixed();

interface Props {
  /** A part of the price; "0" for no limit. */
  slippage: string;
  /** What the exchange recommends, once that is known. */
  advised?: string;
  /** Decimals of the percentage. */
  precision?: number;
  /** What else a limit means, in words. */
  noteFor?: (slippage: string) => string;
  /** Also gets what was set before the limit was turned off. The sheet closes after true. */
  onSave: (slippage: string, lastSet: string) => boolean | Promise<boolean>;
}

const SlippageSheet = ({
  slippage,
  advised,
  precision = 2,
  noteFor,
  onSave,
  onClose,
}: Props & { onClose: () => void }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const [isOn, setOn] = useState(Number(slippage) > 0);
  const [percent, setPercent] = useState(
    percentOf(Number(slippage) > 0 ? slippage : (advised ?? usualSlippage)),
  );
  const [isSaving, setSaving] = useState(false);
  const chosen = new SafeDecimal(percent).div(100);
  const offered = [...new Set([...(advised ? [Number(advised)] : []), ...DEFAULT_SLIPPAGE_VALUES])].toSorted(
    (a, b) => a - b,
  );
  const save = async () => {
    setSaving(true);
    const isSaved = await onSave(isOn ? chosen.toFixed() : '0', chosen.toFixed());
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
          disabled: isOn && !chosen.greaterThan(0),
        },
      ]}
    >
      <View style={style.row}>
        <Text style={style.text}>{st(isOn ? 'slippage_limit_text' : 'slippage_limit_off_text')}</Text>
        <VelkorSwitch aria-label={st('slippage_limit')} value={isOn} onValueChange={setOn} />
      </View>
      {isOn && (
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
            <SharePicker
              label={st('slippage_limit')}
              kind="tradeButton"
              shares={offered}
              share={chosen.toNumber()}
              onChange={(part) => setPercent(percentOf(part))}
            />
          </View>
          {advised && (
            <Text style={style.note}>
              {st('slippage_limit_advised', { percent: num(advised, { style: 'percent', precision: 2 }) })}
            </Text>
          )}
          {noteFor && <Text style={style.note}>{noteFor(chosen.toFixed())}</Text>}
          {chosen.greaterThan(usualMost) && (
            <ErrorText style={style.warning}>{st('slippage_limit_high')}</ErrorText>
          )}
        </>
      )}
    </SheetFrame>
  );
};

/** Lets the user say how far from the price an order may trade. */
export const openSlippageSheet = (props: Props) => {
  const close = openSheet(<SlippageSheet {...props} onClose={() => close()} />, [440]);
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 16, marginBottom: 16 },
  text: { flex: 1, ...font.body, color: t.secondary },
  parts: { marginTop: 12 },
  note: { marginTop: 12, ...font.label, color: t.secondary },
  warning: { marginTop: 12, ...font.body, color: t.error },
}));
