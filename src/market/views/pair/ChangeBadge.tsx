import { useEffect, useEffectEvent, useState } from 'react';
import { Animated } from 'react-native';
import { useReducedMotion } from 'react-native-reanimated';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { AutoFitText } from '@/component/text/AutoFitText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { hasFallen } from './hasFallen';
import { PercentAnimHelper } from './PercentAnimHelper';
import { useShownChange } from './useShownChange';

interface Props {
  symbol: ExchangeSymbol;
  /** The change stands still while false. */
  isLive: boolean;
}

/** How much a pair has risen or fallen, on the colour that says so. */
export const ChangeBadge = ({ symbol, isLive }: Props) => {
  const style = useStyle(styles);
  const { c_increase_1, c_decrease_1 } = useTheme();
  const { $num } = useTranslators();
  const change = useShownChange(symbol, isLive);
  const isFalling = change !== undefined && hasFallen(change);
  const text = change === undefined ? '--' : $num(change, { style: 'percent', precision: 2, pad: true });
  const backgroundColor = isFalling ? c_decrease_1 : c_increase_1;
  const isStill = useReducedMotion();
  const [fade] = useState(() => new PercentAnimHelper());
  const startAnew = useEffectEvent((_symbol: string, _isLive: boolean) => fade.resetAnimation());
  // What another pair shows is no news.
  useEffect(() => startAnew(symbol.symbol, isLive), [symbol.symbol, isLive]);
  useEffect(() => () => fade.resetAnimation(), [fade]);
  useEffect(() => {
    if (!isStill) fade.onRender(text, change !== undefined);
  }, [fade, text, change, isStill]);
  return (
    <Animated.View style={[style.badge, { backgroundColor, opacity: fade.opacityAnimatedValue }]}>
      <AutoFitText textWidth={100} maxFontSize={15} style={style.text}>
        {text}
      </AutoFitText>
    </Animated.View>
  );
};

const styles = createStyles((t) => ({
  badge: {
    width: 80,
    height: 35,
    paddingHorizontal: 4,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
  },
  text: { fontWeight: 'bold', fontVariant: ['tabular-nums'], color: t.whiteFont },
}));
