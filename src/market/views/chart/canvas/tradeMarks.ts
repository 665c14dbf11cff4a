import { type OverlayTemplate, registerOverlay } from 'klinecharts';

/** A moment at which the user has bought or sold. */
export interface TradeMark {
  /** Milliseconds. */
  time: number;
  side: 'buy' | 'sell';
}

export interface DrawnTrades {
  trades: TradeMark[];
  colors: Record<TradeMark['side'], string>;
}

export const tradeMarksName = 'tradeMarks';

/** The last candle that had begun by then; -1 for what is older than all of them. */
export const candleAt = (candles: readonly { timestamp: number }[], time: number): number => {
  let [low, high] = [0, candles.length];
  while (low < high) {
    const middle = (low + high) >> 1;
    if ((candles[middle]?.timestamp ?? Infinity) <= time) low = middle + 1;
    else high = middle;
  }
  return low - 1;
};

const [gap, size] = [4, 7];

/** Purchases point up from below their candle, and sales down from above. Its one point only gives it a place. */
const tradeMarks: OverlayTemplate<DrawnTrades> = {
  name: tradeMarksName,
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
        const way = side === 'buy' ? 1 : -1;
        const tip = yAxis.convertToPixel(side === 'buy' ? candle.low : candle.high) + way * gap;
        const end = tip + way * size;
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
