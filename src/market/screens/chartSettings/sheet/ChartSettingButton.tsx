import Settings2 from 'lucide-react-native/icons/settings-2';
import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { lazyView } from '@/component/loading/lazyView';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { IntervalBarHeight } from '@/market/screens/chartSettings/intervals/IntervalBar';
import { markYAxisScaleBadgeAsRead, useYAxisScaleBadge } from './yAxisScaleBadge';

const { View: SpotCandleSetting } = lazyView(
  async () => (await import('./SpotCandleSetting')).SpotCandleSetting,
  { name: 'chartSettings' },
);

interface Props {
  /** Undefined for charts of calculated prices. */
  symbol?: ExchangeSymbol;
  /** The chart can show the user's orders and positions. */
  hasUserMarks?: boolean;
}

/** Button that opens the settings of a chart. */
export const ChartSettingButton = ({ symbol, hasUserMarks = false }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary: color } = useTheme();
  const hasBadge = useYAxisScaleBadge();
  const [isOpen, setOpen] = useState(false);
  // The sheet is loaded when it is first opened, and stays mounted afterwards.
  const [hasBeenOpened, setHasBeenOpened] = useState(false);
  const open = () => {
    setOpen(true);
    setHasBeenOpened(true);
  };
  const hide = () => {
    setOpen(false);
    // The badge points to the setting for the price axis, which the user has now seen. The close button calls this twice.
    if (isOpen) markYAxisScaleBadgeAsRead();
  };
  return (
    <>
      <TouchableOpacity aria-label={st('chart_settings')} onPress={open} style={style.button}>
        <Settings2 size={16} color={color} />
        {hasBadge && <View style={style.badge} />}
      </TouchableOpacity>
      {hasBeenOpened && (
        <SpotCandleSetting symbol={symbol} hasUserMarks={hasUserMarks} isVisible={isOpen} onHide={hide} />
      )}
    </>
  );
};

const styles = createStyles((t) => ({
  button: { width: 44, height: IntervalBarHeight, alignItems: 'center', justifyContent: 'center' },
  badge: {
    position: 'absolute',
    top: 8,
    end: 10,
    width: 6,
    height: 6,
    borderRadius: 3,
    backgroundColor: t.error,
  },
}));
