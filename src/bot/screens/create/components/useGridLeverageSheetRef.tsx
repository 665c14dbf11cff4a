/*
 * Gives a form a function that opens a sheet for choosing a grid's leverage. The hook works out
 * the highest leverage on each render, from the tiers of the perpetual and an optional extra
 * limit. The sheet holds the selection as text until the user confirms it, and only then does the
 * form get a number through `onChange`. A link in the sheet leads to the tiers, whose screen and
 * texts are loaded on demand.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { LeverageChoice } from '@/component/form/number/LeverageChoice';
import { LinkRow } from '@/component/row/LinkRow';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { showErrorToast } from '@/component/toast/toast';
import { useLeverageConfigRow } from '@/futures/pair/leverageTiers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolInfo } from '@/market/catalogue/useSymbols';

/** Opens the maximum leverage by position size. */
const openTiers = (perpetual: ExchangeSymbol) =>
  void Promise.all([import('@/futures/screens/open/openTiersSheet'), loadTexts('futures')]).then(
    ([{ openTiersSheet }]) => openTiersSheet(perpetual),
    showErrorToast,
  );

interface SheetProps {
  leverage: number;
  /** Key of the perpetual. */
  symbol: string;
  max: number;
  onCancel: () => void;
  onConfirm: (leverage: number) => void;
}

const GridLeverageSheet = ({ leverage, symbol, max, onCancel, onConfirm }: SheetProps) => {
  const style = useStyle(styles);
  const st = useStr();
  // Starts no higher than the limit: a leverage of 20 with a `max` of 10 gives "10". A `max` that
  // changes later doesn't alter the selection.
  const [selected, setSelected] = useState(String(Math.min(leverage, max)));
  // An empty text converts to 0 and an unreadable one to NaN. Both fail this comparison, which
  // disables the button.
  const isValid = Number(selected) >= 1;
  const perpetual = useSymbolInfo(symbol);
  return (
    <SheetFrame
      title={st('bot_leverage_title')}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        {
          text: isValid ? st('leverage_use', { leverage: `${Number(selected)}x` }) : st('trade_enter'),
          disabled: !isValid,
          onPress: () => onConfirm(Number(selected)),
        },
      ]}
    >
      <LeverageChoice label={st('bot_leverage_title')} value={selected} onChange={setSelected} max={max} />
      {perpetual && (
        <LinkRow role="button" text={st('futures_leverage_tiers')} onPress={() => openTiers(perpetual)} />
      )}
      <Text style={style.warning}>{st('bot_leverage_warning')}</Text>
    </SheetFrame>
  );
};

interface Options {
  leverage: number;
  /** Key of the perpetual, whose tiers define the maximum leverage. */
  symbol: string;
  onChange: (leverage: number) => void;
  /** Additional limit, such as that of a signal. */
  extraMaxLeverage?: number;
}

/** Returns a function that opens the sheet to select a leverage. */
export const useGridLeverageSheetRef = ({ leverage, symbol, onChange, extraMaxLeverage }: Options) => {
  // While the tiers are loading, `maxLeverage` is a default.
  const { maxLeverage } = useLeverageConfigRow(symbol, leverage);
  // The lower limit wins: an extra limit of 5 and a tier limit of 20 give 5.
  const max = Math.min(extraMaxLeverage ?? maxLeverage, maxLeverage);
  return () => {
    // Leaving the sheet emits nothing, so `onChange` only runs for a confirmed value.
    showQuestion<number>(presentInSheet(), ({ answer, close }) => (
      <GridLeverageSheet {...{ leverage, symbol, max }} onCancel={close} onConfirm={answer} />
    )).subscribe(onChange);
  };
};

const styles = createStyles((t) => ({
  warning: { marginTop: 16, ...font.label, color: t.error },
}));
