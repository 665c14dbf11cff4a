import { type Chart, type Crosshair, dispose, init, type KLineData } from 'klinecharts';
import type { Candle, KlineData } from '@/market/chart/candles/Candle';
import { mergeKlineData } from '@/market/chart/candles/mergeKlineData';
import type { ChartPriceLine } from '@/market/chart/chartPriceLines';
import type { ChartIndicator } from '@/market/views/chart/planIndicators';
import { maxDecimals } from '@/network/number/maxDecimals';
import { isRecord } from '@/network/values';
import { allowPageScroll, longTap } from './allowPageScroll';
import { chartFormatters, periodOf } from './chartFormatters';
import type { ChartMessage, KlineSetup, SelectedCandle } from './chartMessages';
import { chartStyles } from './chartStyles';
import { registerCustomIndicators } from './ownIndicators';
import { priceLinesName, registerPriceLines } from './priceLines';
import { type DrawnTrades, registerTradeMarks, tradeMarksName } from './tradeMarks';

/** Height of the candle area, relative to the area of one indicator below it. */
export const VelkorKlineViewAreaProportion = 3;

interface Events {
  /** Called when the oldest candle becomes visible. */
  onLoadMore: () => void;
  onSelect: (selected: SelectedCandle | undefined) => void;
  /** Reports the width of the price axis. */
  onAxisWidth: (width: number) => void;
}

const mainPane = 'candle_pane';
const timeAxisHeight = 18;
/** Half of the width of a time label, in pixels. Labels closer to the edge are left out. */
const halfTickText = 32;
/** Space for the line with an indicator's values. */
const valuesHeight = 24;
/** Approximate width of one value in the legend, and height of a row. */
const legendWidth = 80;
const legendRow = 14;
/** Space for the label of the highest price. */
const extremeHeight = 16;
/** Space above the highest candle, as a fraction of the height. */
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
/** Width of a candle with its gap, in pixels, until the user zooms. */
const candleSpace = 7;
/** Pixels between the newest candle and the price axis. */
const endSpace = 40;
/** Maximum movement of a tap in pixels. */
const maxTapMovement = 10;
/** Minimum time between two requests in milliseconds, as scrolling triggers one with each frame. */
const loadMoreDelay = 300;

registerCustomIndicators();
registerPriceLines();
registerTradeMarks();

/** Converts to the library's type: its `KLineData` is one candle, the app's `KlineData` a list of candles. */
const toBar = ({ time, ...prices }: Candle): KLineData => ({ timestamp: time, ...prices });
const toCandle = ({ timestamp, open, high, low, close, volume }: KLineData): Candle => ({
  time: timestamp,
  open,
  high,
  low,
  close,
  volume,
});

const isEqual = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** Hides the crosshair. The library accepts `undefined`, although its types don't allow it. */
const noCross = undefined as unknown as Crosshair;

const xOf = (cross: unknown) => (isRecord(cross) && typeof cross.x === 'number' ? cross.x : undefined);

/** Candle chart on a canvas. Receives messages, and reports the user's actions as events. */
export class KlineChart {
  private readonly chart: Chart;
  private readonly resizing = new ResizeObserver(() => this.divideHeight());
  private displayed?: KlineData;
  private setup?: KlineSetup;
  /** The latest price is below the first one of the time span: line charts then have another colour. */
  private hasFallen = false;
  /** Space of a candle that `showSpan` has set, and the chart's width at that time. Both in pixels. */
  private spanLayout?: { barSpace: number; width: number };
  private subPanes: string[] = [];
  /** Callbacks of the library: for requested older candles, and for a live candle. */
  private prepend?: (bars: KLineData[], more: { forward: boolean }) => void;
  private append?: (bar: KLineData) => void;
  private lastRequestAt = 0;
  private selectedTime?: number;
  /** Whether the crosshair is visible, also if it selects no candle. */
  private hasCross = false;

  constructor(
    private readonly host: HTMLElement,
    private readonly events: Events,
  ) {
    // Allows less than a pixel per candle, which line charts of a year need.
    const chart = init(host, { layout: { barSpaceLimit: { min: 0.5 } } });
    if (!chart) throw new Error('The chart has no place to be drawn');
    this.chart = chart;
    // Ignore resizing while the page is hidden: with a height of 0, the library throws, and never draws again.
    const resize = chart.resize.bind(chart);
    chart.resize = () => {
      if (host.clientHeight <= 0) return;
      resize();
      // After a rotation, the chart shows the same span, unless the user has zoomed. The new width is known after the layout.
      const hasZoomed = chart.getBarSpace().bar !== this.spanLayout?.barSpace;
      if (!hasZoomed && host.clientWidth !== this.spanLayout?.width) queueMicrotask(() => this.showSpan());
    };
    allowPageScroll(host);
    // Removes the chart from the tab order, where the library puts it first.
    host.firstElementChild?.setAttribute('tabindex', '-1');
    this.spaceBars(candleSpace);
    chart.subscribeAction('onCrosshairChange', (cross) => this.select(xOf(cross)));
    chart.setDataLoader({
      // The library calls the loading of older candles "forward".
      getBars: ({ type, callback }) => {
        if (type === 'init') {
          this.prepend = undefined;
          const { data = [], hasMore = false } = this.displayed ?? {};
          callback(data.map(toBar), { forward: hasMore });
        } else if (type === 'forward') {
          // Respond with an empty list, as the data arrives later. Until then, the library can ask again.
          this.prepend = callback;
          callback([], { forward: true });
          this.requestMore();
        }
      },
      subscribeBar: ({ callback }) => {
        this.append = callback;
      },
    });
    chart.overrideXAxis({
      createTicks: ({ bounding, defaultTicks }) =>
        defaultTicks.filter(({ coord }) => coord > halfTickText && coord < bounding.width - halfTickText),
    });
    this.drawLines([]);
    // The library has no event for hiding the crosshair.
    host.addEventListener('mouseleave', () => this.select(undefined));
    host.addEventListener('touchstart', (event) => this.handleTouch(event), { passive: true, capture: true });
    this.resizing.observe(host);
  }

  dispose() {
    this.resizing.disconnect();
    dispose(this.host);
  }

  receive(message: ChartMessage) {
    if (message.type === 'push') this.push(message.candle);
    else if (message.type === 'update') this.mergePage(message.data);
    else if (message.type === 'updateHandleLine') this.drawLines(message.data);
    else if (message.type === 'updateTrades') this.markTrades(message.data);
    // "clearData"
    else {
      this.select(undefined);
      this.displayed = undefined;
      this.chart.resetData();
    }
  }

  /** Adds a live candle to the stored data as well, which is used when the chart is redrawn. */
  private push(candle: Candle) {
    const { displayed } = this;
    if (displayed?.data.length) this.displayed = mergeKlineData(displayed, { ...displayed, data: [candle] });
    this.append?.(toBar(candle));
    this.updateLineColor();
  }

  /** Adds a loaded page. Older candles are passed to the library's request; after any other page, the chart is redrawn. */
  private mergePage(page: KlineData) {
    const { displayed } = this;
    const first = displayed?.data[0]?.time;
    const isOlder = first !== undefined && (page.data.at(-1)?.time ?? first) < first;
    this.displayed = displayed?.data.length && page.data.length ? mergeKlineData(displayed, page) : page;
    this.updateLineColor();
    if (isOlder && this.prepend) this.prepend(page.data.map(toBar), { forward: page.hasMore });
    else {
      this.chart.resetData();
      // Wait for the new width of the price axis, which depends on the prices.
      queueMicrotask(() => {
        if (!displayed) this.showSpan();
        this.events.onAxisWidth(this.chart.getSize(mainPane, 'yAxis')?.width ?? 0);
      });
    }
  }

  /** Changes the colour of a line chart when the price crosses the first one of its time span. */
  private updateLineColor() {
    const { setup, displayed: { data = [] } = {} } = this;
    const first = data[Math.max(0, data.length - (setup?.span ?? data.length))]?.close ?? 0;
    const hasFallen = (data.at(-1)?.close ?? first) < first;
    if (!setup?.isLine || hasFallen === this.hasFallen) return;
    this.hasFallen = hasFallen;
    this.chart.setStyles(chartStyles(setup, hasFallen));
  }

  /** Zooms to the last `span` candles. */
  private showSpan() {
    const count = Math.min(this.setup?.span ?? 0, this.displayed?.data.length ?? 0);
    const width = this.chart.getSize(mainPane, 'main')?.width ?? 0;
    if (!count) return;
    this.spaceBars((width - endSpace) / count);
    this.spanLayout = { barSpace: this.chart.getBarSpace().bar, width: this.host.clientWidth };
  }

  /** Sets the width of a candle. Restores the space at the end, which the library scales with it. */
  private spaceBars(space: number) {
    this.chart.setBarSpace(space);
    this.chart.setOffsetRightDistance(endSpace);
  }

  private requestMore() {
    if (Date.now() - this.lastRequestAt < loadMoreDelay) return;
    this.lastRequestAt = Date.now();
    this.events.onLoadMore();
  }

  private select(x: number | undefined) {
    this.hasCross = x !== undefined;
    const converted =
      x === undefined ? undefined : this.chart.convertFromPixel([{ x }], { paneId: mainPane });
    const [point] = Array.isArray(converted) ? converted : [];
    const bar = point?.dataIndex === undefined ? undefined : this.chart.getDataList()[point.dataIndex];
    if (bar?.timestamp === this.selectedTime) return;
    this.selectedTime = bar?.timestamp;
    const isAtLeft = (x ?? 0) < this.host.clientWidth / 2;
    this.events.onSelect(bar && { candle: toCandle(bar), isAtLeft });
  }

  private setCross(cross = noCross) {
    this.chart.executeAction('onCrosshairChange', cross);
    this.select(cross?.x);
  }

  /** A tap shows the crosshair, and the next one hides it. By default, the library also considers the distance between them. */
  private handleTouch({ touches: [finger], timeStamp }: TouchEvent) {
    const { hasCross: wasVisible } = this;
    this.setCross();
    if (!finger) return;
    const end = ({ changedTouches: [lifted], timeStamp: endedAt }: TouchEvent) => {
      const distance = lifted
        ? Math.hypot(lifted.clientX - finger.clientX, lifted.clientY - finger.clientY)
        : maxTapMovement;
      if (distance >= maxTapMovement || endedAt - timeStamp >= longTap) return;
      // The library's own listener runs first and can show the crosshair again, or leave it hidden.
      if (wasVisible) this.setCross();
      else if (!this.hasCross) this.setCross(this.crossAt(finger));
    };
    // Added at the same element as the library's own listener, so that it runs afterwards.
    this.host.ownerDocument.addEventListener('touchend', end, { once: true, passive: true });
  }

  /** Crosshair for a touch. Undefined on the axes. */
  private crossAt({ clientX, clientY }: Touch): Crosshair | undefined {
    const { left, top } = this.host.getBoundingClientRect();
    const [x, y] = [clientX - left, clientY - top];
    for (const paneId of [mainPane, ...this.subPanes]) {
      const area = this.chart.getSize(paneId, 'main');
      if (!area || x >= area.left + area.width) continue;
      if (y >= area.top && y < area.top + area.height) return { x: x - area.left, y: y - area.top, paneId };
    }
    return undefined;
  }

  private drawLines(lines: ChartPriceLine[]) {
    this.chart.removeOverlay({ name: priceLinesName });
    // Also needed without lines, as the overlay covers partly hidden axis labels. The additional point is required: the library
    // lets the user draw overlays that have no points.
    const points = [...lines.map(({ price }) => ({ value: price })), { value: 0 }];
    this.chart.createOverlay({ name: priceLinesName, points, extendData: lines });
  }

  private markTrades(drawn: DrawnTrades) {
    this.chart.removeOverlay({ name: tradeMarksName });
    if (!drawn.trades.length) return;
    this.chart.createOverlay({ name: tradeMarksName, points: [{ value: 0 }], extendData: drawn });
  }

  setUp(setup: KlineSetup) {
    const { chart, setup: lastSetup } = this;
    // The object is new after each render of the page: compare its content.
    if (isEqual(lastSetup, setup)) return;
    this.setup = setup;
    const { enableYAxisScale, indicators, interval, precision = maxDecimals } = setup;
    chart.setStyles(chartStyles(setup, this.hasFallen));
    const { decimalFold, formatter, thousandsSeparator } = chartFormatters(setup);
    chart.setFormatter(formatter);
    chart.setThousandsSeparator(thousandsSeparator);
    chart.setDecimalFold(decimalFold);
    chart.overrideYAxis({ paneId: mainPane, scrollZoomEnabled: enableYAxisScale });
    const isSamePrecision = lastSetup !== undefined && lastSetup.precision === setup.precision;
    if (!isSamePrecision) chart.setSymbol({ ticker: '', pricePrecision: precision, volumePrecision: 2 });
    if (lastSetup?.interval !== interval) chart.setPeriod(periodOf(interval));
    // A new span comes with new candles: `mergePage` zooms to it when they are loaded.
    if (lastSetup?.span !== undefined && setup.span === undefined) this.spaceBars(candleSpace);
    const isDrawn = isSamePrecision && isEqual(lastSetup.indicators, indicators);
    if (!isDrawn) this.drawIndicators(indicators, precision);
  }

  private drawIndicators(indicators: ChartIndicator[], pricePrecision: number) {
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

  /** Divides the height between the candles and the indicators below them, which give up the height of the time axis. */
  private divideHeight() {
    const count = this.subPanes.length;
    const unitHeight = this.host.clientHeight / (VelkorKlineViewAreaProportion + count);
    const height = unitHeight - timeAxisHeight / count;
    for (const id of this.subPanes)
      this.chart.setPaneOptions({ id, height, minHeight: 24, dragEnabled: false });
  }
}
