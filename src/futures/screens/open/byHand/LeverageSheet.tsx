/*
 * Draws a sheet in which the user picks a leverage for a pair, then confirms or cancels. The typed
 * text is its only state: each render turns it into a number for useFutureLeverageInfo, which
 * answers with the maximum, the largest position and whether the choice is too large. The sheet
 * applies nothing itself, but hands the number to onConfirm.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { LeverageSelectInput } from '@/component/form/LeverageSelectInput';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { localNumber } from '@/network/number/localNumber';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useFutureLeverageInfo } from '../../../pair/useFutureLeverageInfo';

interface Props {
  symbol: ExchangeSymbol;
  value: number;
  onCancel: () => void;
  onConfirm: (leverage: number) => void;
}

/** Any leverage that the pair allows, with the largest position that it allows in turn. */
export const TrendLeverageSetting = ({ symbol, value, onCancel, onConfirm }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const locale = useLocale();
  // Kept as text, so that the field can be empty while the user types. Later changes of `value`
  // don't reach it, as useState reads its argument on the first render only.
  const [typed, setTyped] = useState(String(value));
  const leverage = Number(typed);
  const info = useFutureLeverageInfo({ symbolInfo: symbol, destLeverage: leverage });
  const largest =
    info.maxNotional === undefined ? '--' : localNumber(new SafeDecimal(info.maxNotional).toFixed(), locale);
  return (
    <SheetFrame
      title={st('adjust_leverage')}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        {
          text: st('trade_enter'),
          disabled: !(leverage >= 1) || info.isTooLarge,
          // The test above is negated because NaN fails every comparison: `leverage < 1` would
          // leave the button enabled for text that is no number. Empty text counts as 0 and
          // disables it too.
          onPress: () => onConfirm(leverage),
        },
      ]}
    >
      <LeverageSelectInput
        label={st('futures_leverage')}
        value={typed}
        onTextChanged={setTyped}
        max={info.maxLeverage}
        error={info.isTooLarge ? st('futures_leverage_too_large') : undefined}
      />
      <View style={style.texts}>
        <Text style={style.text}>
          {st('futures_leverage_largest', { amount: largest, coin: symbol.quoteDisplay })}
        </Text>
        <Text style={style.title}>{st('change_leverage_what_title')}</Text>
        <Text style={style.text}>{st('change_leverage_what_content')}</Text>
      </View>
    </SheetFrame>
  );
};

const styles = createStyles((t) => ({
  texts: { marginTop: 16, gap: 8 },
  title: { marginTop: 8, fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent },
  text: { fontSize: 14, lineHeight: 20, color: t.secondary },
}));
