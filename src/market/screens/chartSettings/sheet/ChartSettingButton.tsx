import Settings2 from 'lucide-react-native/icons/settings-2';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { IntervalBarHeight } from '../intervals/IntervalBar';
import { SpotCandleSetting } from './SpotCandleSetting';

/** Opens the settings of the chart below it. */
export const ChartSettingButton = ({ symbol }: { symbol?: ExchangeSymbol }) => {
  const st = useStr();
  const { secondary: color } = useTheme();
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <TouchableOpacity aria-label={st('chart_settings')} onPress={() => setOpen(true)} style={styles.button}>
        <Settings2 size={16} color={color} />
      </TouchableOpacity>
      <SpotCandleSetting symbol={symbol} isVisible={isOpen} onHide={() => setOpen(false)} />
    </>
  );
};

const styles = StyleSheet.create({
  button: { width: 44, height: IntervalBarHeight, alignItems: 'center', justifyContent: 'center' },
});
