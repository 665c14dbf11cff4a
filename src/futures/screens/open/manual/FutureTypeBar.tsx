import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { LeverageSetting } from '@/futures/screens/open/LeverageSetting';
import { MarginModeMenu } from '@/futures/screens/open/MarginModeMenu';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSettingLeverageSheet } from './useSettingLeverageSheet';

/** Margin mode and leverage of the pair. Both read "--" while loading. */
export const FutureTypeBar = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const style = useStyle(styles);
  const { leverage, leverageOptions, changeLeverageWithSelectedOption } = useSettingLeverageSheet({ symbol });
  return (
    <View style={style.bar}>
      <MarginModeMenu symbol={symbol} />
      <LeverageSetting
        leverage={leverage}
        options={leverageOptions}
        onSelect={changeLeverageWithSelectedOption}
      />
    </View>
  );
};

const styles = createStyles(() => ({ bar: { flexDirection: 'row', gap: 6 } }));
