import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { useState } from 'react';
import { Text, View } from 'react-native';
import type { Observable } from 'rxjs';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LeverageChoice } from '@/component/form/number/LeverageChoice';
import { LinkRow } from '@/component/row/LinkRow';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { highLeverageThreshold } from '@/futures/pair/leverageTiers';
import { useFutureLeverageInfo } from '@/futures/pair/useFutureLeverageInfo';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { marginFormat } from '@/market/pair/marginFormat';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { openTiersSheet } from './openTiersSheet';

/** An explanation of leverage, collapsed by default. */
const WhatIsLeverage = () => {
  const style = useStyle(styles);
  const st = useStr();
  const { secondary } = useTheme();
  const [isOpen, setOpen] = useState(false);
  const Arrow = isOpen ? ChevronUp : ChevronDown;
  return (
    <View style={style.explanation}>
      <TouchableOpacity
        role="button"
        aria-expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
        style={style.question}
      >
        <Text style={style.title}>{st('change_leverage_what_title')}</Text>
        <Arrow size={16} color={secondary} />
      </TouchableOpacity>
      {isOpen && <Text style={style.text}>{st('change_leverage_what_content')}</Text>}
    </View>
  );
};

interface LeverageQuestion {
  symbol: ExchangeSymbol;
  value: number;
  /** Maximum for a new position. Undefined when changing the leverage of the pair. */
  max?: number;
}

interface Props extends LeverageQuestion {
  onCancel: () => void;
  onConfirm: (leverage: number) => void;
}

/** Selects a leverage. Shows the maximum position size and the effect on the margin. */
const LeverageSheet = ({ symbol, value, max, onCancel, onConfirm }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  const [entered, setEntered] = useState(String(value));
  const leverage = Number(entered);
  const info = useFutureLeverageInfo({ symbolInfo: symbol, destLeverage: leverage });
  const maxLeverage = max ?? info.maxLeverage;
  // The leverage of a pair also applies to its open positions, unlike that of a new position.
  const affectsOpenPositions = max === undefined;
  // An open position exceeds the maximum size at this leverage.
  const isTooLarge = affectsOpenPositions && info.isTooLarge;
  const maxPositionValue = info.maxNotional === undefined ? '--' : num(info.maxNotional);
  // Margin that open positions need in addition.
  const missingMargin =
    affectsOpenPositions && leverage >= 1 && !info.missingMargin.isZero() ? info.missingMargin : undefined;
  // Price change that costs the whole margin. The position is liquidated before.
  const priceMove = num(1 / Math.max(leverage, 1), { style: 'percent', precision: 2 });
  return (
    <SheetFrame
      title={st('adjust_leverage')}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        {
          text: leverage >= 1 ? st('leverage_use', { leverage: `${leverage}x` }) : st('trade_enter'),
          disabled: !(leverage >= 1) || isTooLarge,
          onPress: () => onConfirm(leverage),
        },
      ]}
    >
      <LeverageChoice
        label={st('futures_leverage')}
        value={entered}
        onChange={setEntered}
        max={maxLeverage}
        error={isTooLarge ? st('futures_leverage_too_large') : undefined}
      />
      <View style={style.texts}>
        <Text style={style.text}>
          {st('futures_leverage_largest', { amount: maxPositionValue, coin: symbol.quoteDisplay })}
        </Text>
        {/* Not for coin-margined pairs: their price change that costs the margin isn't the same for longs and shorts. */}
        {!SymbolUtils.isFuturesCMSymbol(symbol) && (
          <Text style={[style.text, leverage >= highLeverageThreshold && style.warning]}>
            {st('futures_leverage_move', { percent: priceMove })}
          </Text>
        )}
        {missingMargin && (
          <Text style={style.strong}>
            {st('futures_leverage_takes', {
              amount: num(missingMargin, { ...marginFormat(symbol.quote), rounding: 'ceil' }),
              coin: symbol.quoteDisplay,
            })}
          </Text>
        )}
        <LinkRow role="button" text={st('futures_leverage_tiers')} onPress={() => openTiersSheet(symbol)} />
        <WhatIsLeverage />
      </View>
    </SheetFrame>
  );
};

/** Asks for a leverage. Completes without a value if the user cancels. */
export const askLeverage = (question: LeverageQuestion): Observable<number> =>
  showQuestion<number>(presentInSheet(), ({ answer, close }) => (
    <LeverageSheet {...question} onCancel={close} onConfirm={answer} />
  ));

const styles = createStyles((t) => ({
  texts: { marginTop: 16, gap: 8 },
  explanation: { borderTopWidth: 1, borderColor: t.divider },
  question: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flex: 1, ...font.body, fontWeight: '600', color: t.accent },
  text: { ...font.body, color: t.secondary },
  strong: { ...font.body, fontWeight: '600', color: t.accent },
  warning: { color: t.error },
}));
