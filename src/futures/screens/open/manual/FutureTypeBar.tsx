/*
 * Puts the margin mode menu and the leverage setting side by side, followed by a dismissible guide
 * to margin modes. One hook supplies the leverage, its options and the handler for a selection,
 * while the menu gets just the pair. The bar itself holds no state.
 */
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { DismissibleGuide } from '@/futures/screens/components/DismissibleGuide';
import { LeverageSetting } from '@/futures/screens/open/LeverageSetting';
import { MarginModeMenu } from '@/futures/screens/open/MarginModeMenu';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { useSettingLeverageSheet } from './useSettingLeverageSheet';

/** Margin mode and leverage of the pair. Both read "--" while loading. */
export const FutureTypeBar = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const style = useStyle(styles);
  const st = useStr();
  // Options and handler come from the same call, so the bar passes a selection on without
  // interpreting it.
  const { leverage, leverageOptions, changeLeverageWithSelectedOption } = useSettingLeverageSheet({ symbol });
  return (
    <>
      <View style={style.bar}>
        <MarginModeMenu symbol={symbol} />
        <LeverageSetting
          leverage={leverage}
          options={leverageOptions}
          onSelect={changeLeverageWithSelectedOption}
        />
      </View>
      <DismissibleGuide
        name="marginModeExplained"
        text={st('margin_mode_guide')}
        // Coin-margined pairs have only one mode.
        isDue={!SymbolUtils.isFuturesCMSymbol(symbol)}
      />
    </>
  );
};

/**
 * The gap separates just the two controls; the guide is outside this row, so the parent spaces it.
 */
const styles = createStyles(() => ({ bar: { flexDirection: 'row', gap: 6 } }));
