import { area, curveStepAfter, curveStepBefore } from 'd3-shape';
import { Fragment, useState } from 'react';
import { Text, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { usePageActive } from '@/base/activity/usePageActive';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { LoadingView } from '@/component/loading/LoadingView';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { priceFormat } from '@/market/pair/priceFormat';
import { displayCoinsOf, displayNameOf } from '@/market/views/pair/displayCoinsOf';
import { depthCurves } from './list/depthCurves';
import { usePairBook } from './list/usePairBook';

const height = 220;
/** Fractions of the highest amount at which the chart has labels. */
const labelledFractions = [1, 0.5];
const axisHeight = 20;
const levelCount = 50;
/** Space above the highest amount. */
const topSpace = 16;
/** Distance from the top of the chart. `fraction`: a total quantity, as a fraction of the highest one. */
const yOf = (fraction: number) => height - fraction * (height - topSpace);

/** Depth chart: total quantity of the orders up to each price. */
export const DepthChart = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const style = useStyle(styles);
  const theme = useTheme();
  const st = useStr();
  const num = useNum();
  const [width, setWidth] = useState(0);
  const displayedPair = useSymbolForFuturesMode(symbol, symbol.options?.futuresMode);
  const book = usePairBook({ symbol, limit: levelCount, isActive: usePageActive() });
  // Also undefined while a side of the order book is empty.
  const curves = book && depthCurves(book);
  if (!curves) return <LoadingView size={24} style={style.loading} />;

  // Points are fractions: `x` of the width, and `y` of the highest total quantity.
  const draw = area<{ x: number; y: number }>()
    .x(({ x }) => x * width)
    .y0(height)
    .y1(({ y }) => yOf(y));
  const price = (value: number) => num(value, priceFormat(displayedPair));
  return (
    <View
      role="img"
      aria-label={st('order_book_depth_label', { pair: displayNameOf(symbol) })}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
    >
      <Svg width={width} height={height}>
        {labelledFractions.map((fraction) => (
          <Path key={fraction} d={`M0 ${yOf(fraction)}H${width}`} stroke={theme.divider} />
        ))}
        {(['bids', 'asks'] as const).map((side) => {
          const color = side === 'bids' ? theme.increase : theme.decrease;
          // Between two prices, the total is that of the price closer to the middle.
          draw.curve(side === 'bids' ? curveStepBefore : curveStepAfter);
          // The suffix "29" sets an opacity of 16%.
          return (
            <Fragment key={side}>
              <Path d={draw(curves[side]) ?? ''} fill={`${color}29`} />
              <Path d={draw.lineY1()(curves[side]) ?? ''} fill="none" stroke={color} />
            </Fragment>
          );
        })}
      </Svg>
      {labelledFractions.map((fraction) => (
        <Text key={fraction} style={[style.amount, { bottom: axisHeight + height - yOf(fraction) }]}>
          {num(fraction * curves.maxTotal, { short: true, coin: displayCoinsOf(symbol).coin })}
        </Text>
      ))}
      <LeftToRight style={style.axis}>
        {[curves.lowest, curves.middle, curves.highest].map((value) => (
          <Text key={value} style={style.price}>
            {price(value)}
          </Text>
        ))}
      </LeftToRight>
    </View>
  );
};

const styles = createStyles((t) => ({
  loading: { flex: 0, height: height + axisHeight },
  axis: { height: axisHeight, flexDirection: 'row', alignItems: 'flex-end', justifyContent: 'space-between' },
  amount: { position: 'absolute', start: 0, fontSize: 11, fontVariant: ['tabular-nums'], color: t.secondary },
  price: { fontSize: 11, fontVariant: ['tabular-nums'], color: t.secondary },
}));
