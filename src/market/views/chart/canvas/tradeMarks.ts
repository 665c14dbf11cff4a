import { type OverlayTemplate, registerOverlay } from 'klinecharts';

/** A buy or sell of the user, marked in a chart. */
export interface TradeMark {
  /** Milliseconds. */
  time: number;
  side: 'buy' | 'sell';
}

/** The overlay's `extendData`. */
export interface DrawnTrades {
  trades: TradeMark[];
  colors: Record<TradeMark['side'], string>;
}

export const tradeMarksName = 'tradeMarks';

/** Index of the candle that contains a time. -1 if the time is before the first candle. */
export const candleAt = (candles: readonly { timestamp: number }[], time: number): number => {
  let [low, high] = [0, candles.length];
  while (low < high) {
    const middle = (low + high) >> 1;
    if ((candles[middle]?.timestamp ?? Infinity) <= time) low = middle + 1;
    else high = middle;
  }
  return low - 1;
};

/** Pixels between a candle and its mark, and height of the mark. */
const [gap, size] = [4, 7];

/** Draws triangles: buys below their candle, sells above. Doesn't use the overlay's single point, which the library requires. */
const tradeMarks: OverlayTemplate<DrawnTrades> = {
  name: tradeMarksName,
  // One more than the number of points.
  totalStep: 2,
  lock: true,
  createPointFigures: ({ chart, overlay, xAxis, yAxis }) => {
    if (!xAxis || !yAxis) return [];
    const { trades, colors } = overlay.extendData;
    const candles = chart.getDataList();
    const marked = new Set(trades.map(({ time, side }) => `${candleAt(candles, time)} ${side}`));
    return (['buy', 'sell'] as const).flatMap((side) =>
      candles.flatMap((candle, index) => {
        if (!marked.has(`${index} ${side}`)) return [];
        const x = xAxis.convertToPixel(index);
        const direction = side === 'buy' ? 1 : -1;
        const tip = yAxis.convertToPixel(side === 'buy' ? candle.low : candle.high) + direction * gap;
        const end = tip + direction * size;
        return {
          type: 'polygon',
          attrs: {
            coordinates: [
              { x, y: tip },
              { x: x - size / 2 - 1, y: end },
              { x: x + size / 2 + 1, y: end },
            ],
          },
          styles: { style: 'fill', color: colors[side] },
          ignoreEvent: true,
        };
      }),
    );
  },
};

export const registerTradeMarks = () => registerOverlay(tradeMarks);
