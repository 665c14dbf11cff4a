import type { Chart } from 'klinecharts';
import type { ChartIndicator } from '@/market/views/chart/planIndicators';

/** Height of the candle area, relative to the area of one indicator below it. With two indicators, it gets 3/5 of the chart. */
export const VelkorKlineViewAreaProportion = 3;

/** Id of the candle area. The library calls areas "panes". */
export const mainPane = 'candle_pane';

const timeAxisHeight = 18;
/** Space for the line with an indicator's values. */
const valuesHeight = 24;
/** Approximate width of one value in the legend, and height of a row. */
const legendWidth = 80;
const legendRow = 14;
/** Space for the label of the highest price. */
const extremeHeight = 16;
/** Space above the highest candle, as a fraction of the height, unless several indicators have their legends there. */
const defaultGap = 0.2;
/** Indicators whose values are prices, or differences of prices. */
const pricedIndicators = new Set(['MACD', 'DMA', 'ATR']);
/** Indicators whose values are around 0 or 100. */
const indexIndicators = new Set(['RSI', 'KDJ', 'WR', 'CCI', 'ROC', 'DMI', 'VR', 'PSY', 'BIAS']);

/** Decimals of an indicator's values. Indicators in neither set keep those of their definition. */
const precisionOf = (type: string, pricePrecision: number) => {
  if (pricedIndicators.has(type)) return { precision: pricePrecision };
  return indexIndicators.has(type) ? { precision: 2 } : {};
};

/** Draws indicators over the candles, or in areas of their own below them. */
export class IndicatorPanes {
  private subPanes: string[] = [];

  constructor(
    private readonly chart: Chart,
    private readonly host: HTMLElement,
  ) {}

  /** The candle area, and those below it. */
  get paneIds() {
    return [mainPane, ...this.subPanes];
  }

  /** Replaces all indicators. */
  draw(indicators: ChartIndicator[], pricePrecision: number) {
    this.chart.removeIndicator();
    this.subPanes = [];
    for (const { type, isMain, params, colors } of indicators) {
      const paneId = isMain ? mainPane : `sub_${type}`;
      if (!isMain) this.subPanes.push(paneId);
      const lines = colors.map((color) => ({ color, size: 1, style: 'solid' as const, smooth: false }));
      const name = type === 'VOLUME' ? 'VOL' : type;
      const indicator = {
        name,
        paneId,
        calcParams: params,
        styles: { lines },
        ...precisionOf(type, pricePrecision),
      };
      // `isMain` adds it to the other indicators in the candle area, instead of replacing them.
      this.chart.createIndicator(indicator, isMain);
      if (!isMain) this.chart.overrideYAxis({ paneId, gap: { top: valuesHeight, bottom: 2 } });
    }
    this.addLegendSpace(indicators.filter(({ isMain }) => isMain));
    this.divideHeight();
  }

  /** Adds space above the candles for the legend of several indicators. */
  private addLegendSpace(displayed: ChartIndicator[]) {
    const width = this.chart.getSize(mainPane, 'main')?.width ?? this.host.clientWidth;
    // The name at the start of a legend takes the space of one value.
    const rows = displayed.map(({ colors }) => Math.ceil(((colors.length + 1) * legendWidth) / width));
    const top = rows.reduce((sum, count) => sum + count * legendRow, extremeHeight);
    // The library reads values from 1 as pixels, and smaller ones as fractions of the height.
    this.chart.overrideYAxis({ paneId: mainPane, gap: { top: displayed.length > 1 ? top : defaultGap } });
  }

  /**
   * Divides the chart's height between the candles and the indicators below them. The time axis also needs space, which is taken
   * from the indicators only.
   */
  divideHeight() {
    const count = this.subPanes.length;
    const unitHeight = this.host.clientHeight / (VelkorKlineViewAreaProportion + count);
    const height = unitHeight - timeAxisHeight / count;
    for (const id of this.subPanes)
      this.chart.setPaneOptions({ id, height, minHeight: 24, dragEnabled: false });
  }
}
