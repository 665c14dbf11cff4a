import { useState } from 'react';
import { View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { InlineLoadError } from '@/component/loading/InlineLoadError';
import { pastPrices } from '@/market/chart/candles/pastPrices';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { useRowTicker } from '@/market/ticker/useDisplayedTicker';
import { now } from '@/network/clock/now';
import { useQuery } from '@/network/query/useQuery';
import { CompactRangeDrawing, type DrawingProps, RangeDrawing } from './RangeDrawing';

interface Props extends DrawingProps {
  /** Compact version for lists. */
  isSmall?: boolean;
  /** Length of the price history, which ends at `until` (in milliseconds), or now by default. */
  days: number;
  until?: number;
  height?: number;
  /** Prices are only loaded while this is true. */
  isVisible?: boolean;
}

/** Price history of a pair with the range in which a grid trades. */
export const RangeChart = ({ days, until, height = 168, isVisible = true, ...props }: Props) => {
  const { isSmall = false, ...drawing } = props;
  const { range } = drawing;
  // Grids with unknown limits can't be drawn. Those without an upper limit have no `top`.
  const grids = range.grids.filter(({ top, bottom }) => !Number.isNaN(Number(top ?? 0) + Number(bottom)));
  const Drawing = isSmall ? CompactRangeDrawing : RangeDrawing;
  const { pair, mode } = range;
  const [width, setWidth] = useState(0);
  const style = useStyle(styles);
  const { data, error, refetch } = useQuery({ ...pastPrices(pair, days, until), enabled: isVisible });
  const latest = useRowTicker(pair, isVisible && !isSmall, mode)?.latest;
  // Candles have prices of the traded pair. `latest` and `closePrice` are already inverted for display.
  const isInverted = mode === GridFuturesMode.coin_m;
  // Plain numbers are precise enough for a drawing, and much faster in scrolling lists.
  const points = (data ?? [])
    .filter(({ close }) => close > 0)
    .map(({ time, close }) => ({ time, price: isInverted ? 1 / close : close }));
  if (latest && until === undefined) points.push({ time: now(), price: latest });
  // The last candle starts before the bot ended. `closePrice` is the price at which it ended, and `until` the time.
  if (range.closePrice && until !== undefined) points.push({ time: until, price: range.closePrice });
  const last = points.at(-1);
  // Without the price history, the grids are drawn at the latest price.
  const hasFailed = data === undefined && error !== null;
  const canDraw = data !== undefined || (hasFailed && grids.length > 0);
  return (
    <LeftToRight>
      <View style={{ height }} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
        {data === undefined && !hasFailed && <View style={style.skeleton} />}
        {hasFailed && !grids.length && !isSmall && <InlineLoadError onRetry={refetch} style={style.failed} />}
        {last && width > 0 && canDraw && (
          <Drawing {...drawing} range={{ ...range, grids }} {...{ points, last, width, height }} />
        )}
      </View>
    </LeftToRight>
  );
};

const styles = createStyles((t) => ({
  skeleton: { flex: 1, borderRadius: corner.control, backgroundColor: t.fill },
  failed: { flex: 1, justifyContent: 'center' },
}));
