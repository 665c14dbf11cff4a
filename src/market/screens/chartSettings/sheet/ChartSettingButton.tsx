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
  /** None for a chart of prices that are only computed. */
  symbol?: ExchangeSymbol;
  /** The chart can show what the user has in the pair. */
  hasOwnMarks?: boolean;
}

/** Opens the settings of the chart below it. */
export const ChartSettingButton = ({ symbol, hasOwnMarks = false }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary: color } = useTheme();
  const hasNews = useYAxisScaleBadge();
  const [isOpen, setOpen] = useState(false);
  const [wasOpened, setWasOpened] = useState(false);
  const open = () => {
    setOpen(true);
    setWasOpened(true);
  };
  const hide = () => {
    setOpen(false);
    // Whoever has closed the settings has seen what is new there.
    if (isOpen) markYAxisScaleBadgeAsRead();
  };
  return (
    <>
      <TouchableOpacity aria-label={st('chart_settings')} onPress={open} style={style.button}>
        <Settings2 size={16} color={color} />
        {hasNews && <View style={style.news} />}
      </TouchableOpacity>
      {wasOpened && (
        <SpotCandleSetting symbol={symbol} hasOwnMarks={hasOwnMarks} isVisible={isOpen} onHide={hide} />
      )}
    </>
  );
};

const styles = createStyles((t) => ({
  button: { width: 44, height: IntervalBarHeight, alignItems: 'center', justifyContent: 'center' },
  news: {
    position: 'absolute',
    top: 8,
    end: 10,
    width: 6,
    height: 6,
    borderRadius: 3,
    backgroundColor: t.error,
  },
}));
