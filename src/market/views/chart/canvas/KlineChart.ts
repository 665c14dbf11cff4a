import { type Chart, dispose, init, type KLineData } from 'klinecharts';
import type { Candle, KlineData } from '@/market/chart/candles/Candle';
import { mergeKlineData } from '@/market/chart/candles/mergeKlineData';
import type { ChartPriceLine } from '@/market/chart/chartPriceLines';
import { maxDecimals } from '@/network/number/maxDecimals';
import { allowPageScroll } from './allowPageScroll';
import { CandleSelection } from './CandleSelection';
import { chartFormatters, periodOf } from './chartFormatters';
import type { ChartMessage, KlineSetup, SelectedCandle } from './chartMessages';
import { chartStyles } from './chartStyles';
import { IndicatorPanes, mainPane } from './IndicatorPanes';
import { registerCustomIndicators } from './ownIndicators';
import { priceLinesName, registerPriceLines } from './priceLines';
import { type DrawnTrades, registerTradeMarks, tradeMarksName } from './tradeMarks';

interface Events {
  /** Called when the oldest candle becomes visible. */
  onLoadMore: () => void;
  onSelect: (selected: SelectedCandle | undefined) => void;
  /** Reports the width of the price axis. */
  onAxisWidth: (width: number) => void;
}

/** Half of the width of a time label, in pixels. Labels closer to the edge are left out. */
const halfTickText = 32;
/** Width of a candle with its gap, in pixels, until the user zooms. */
const candleSpace = 7;
/** Pixels between the newest candle and the price axis. */
const endSpace = 40;
/** Minimum time between two requests in milliseconds, as scrolling triggers one with each frame. */
const loadMoreDelay = 300;

registerCustomIndicators();
registerPriceLines();
registerTradeMarks();

/** Converts to the library's type: its `KLineData` is one candle, the app's `KlineData` a list of candles. */
const toBar = ({ time, ...prices }: Candle): KLineData => ({ timestamp: time, ...prices });

const isEqual = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/**
 * Candle chart on a canvas, drawn by a library. On phones, it runs in a web view: the app sends it the settings (`applySetup`) and
 * messages with prices (`receive`), and it reports the user's actions as events.
 */
export class KlineChart {
  private readonly chart: Chart;
  private readonly panes: IndicatorPanes;
  private readonly selection: CandleSelection;
  private readonly resizing = new ResizeObserver(() => this.panes.divideHeight());
  private displayed?: KlineData;
  private setup?: KlineSetup;
  /** The latest price is below the first one of the time span: line charts then have another colour. */
  private hasFallen = false;
  /** Space of a candle and width of the chart when `showSpan` last zoomed, in pixels. Undefined before. */
  private spanLayout?: { barSpace: number; width: number };
  /** Callbacks from the library, which add candles to the drawn ones. `forward`: there are even older ones. */
  private addOlderBars?: (bars: KLineData[], more: { forward: boolean }) => void;
  private addLiveBar?: (bar: KLineData) => void;
  private lastRequestAt = 0;

  constructor(
    private readonly host: HTMLElement,
    private readonly events: Events,
  ) {
    // Allows less than a pixel per candle, which line charts of a year need.
    const chart = init(host, { layout: { barSpaceLimit: { min: 0.5 } } });
    if (!chart) throw new Error('The chart has no place to be drawn');
    this.chart = chart;
    this.panes = new IndicatorPanes(chart, host);
    // Ignore resizing while the page is hidden: with a height of 0, the library throws, and never draws again.
    const resize = chart.resize.bind(chart);
    chart.resize = () => {
      if (host.clientHeight <= 0) return;
      resize();
      this.fitSpanToWidth();
    };
    allowPageScroll(host);
    // Removes the chart from the tab order, where the library puts it first.
    host.firstElementChild?.setAttribute('tabindex', '-1');
    this.spaceBars(candleSpace);
    this.selection = new CandleSelection(chart, host, this.panes, events.onSelect);
    this.provideCandles();
    chart.overrideXAxis({
      createTicks: ({ bounding, defaultTicks }) =>
        defaultTicks.filter(({ coord }) => coord > halfTickText && coord < bounding.width - halfTickText),
    });
    this.drawLines([]);
    this.resizing.observe(host);
  }

  /** Connects the library's requests for candles with the loaded ones. */
  private provideCandles() {
    this.chart.setDataLoader({
      // The library calls the loading of older candles "forward".
      getBars: ({ type, callback }) => {
        if (type === 'init') {
          this.addOlderBars = undefined;
          const { data = [], hasMore = false } = this.displayed ?? {};
          callback(data.map(toBar), { forward: hasMore });
        } else if (type === 'forward') {
          // The app loads the older candles, and `mergePage` passes them to this callback when they arrive. The empty list ends the
          // library's request: otherwise, it would never send another one if the app fails to load them.
          this.addOlderBars = callback;
          callback([], { forward: true });
          this.requestMore();
        }
      },
      subscribeBar: ({ callback }) => {
        this.addLiveBar = callback;
      },
    });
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
    else this.clearData();
  }

  private clearData() {
    this.selection.clear();
    this.displayed = undefined;
    this.chart.resetData();
  }

  /** Adds a live candle to the stored data as well, which is used when the chart is redrawn. */
  private push(candle: Candle) {
    const { displayed } = this;
    if (displayed?.data.length) this.displayed = mergeKlineData(displayed, { ...displayed, data: [candle] });
    this.addLiveBar?.(toBar(candle));
    this.updateLineColor();
  }

  /** Adds a loaded page. Older candles are passed to the library's request; after any other page, the chart is redrawn. */
  private mergePage(page: KlineData) {
    const { displayed } = this;
    const first = displayed?.data[0]?.time;
    const isOlder = first !== undefined && (page.data.at(-1)?.time ?? first) < first;
    this.displayed = displayed?.data.length && page.data.length ? mergeKlineData(displayed, page) : page;
    this.updateLineColor();
    if (isOlder && this.addOlderBars) this.addOlderBars(page.data.map(toBar), { forward: page.hasMore });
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
    const visibleCount = setup?.span ?? data.length;
    const first = data[Math.max(0, data.length - visibleCount)]?.close ?? 0;
    const hasFallen = (data.at(-1)?.close ?? first) < first;
    if (!setup?.isLine || hasFallen === this.hasFallen) return;
    this.hasFallen = hasFallen;
    this.chart.setStyles(chartStyles(setup, hasFallen));
  }

  /** Zooms to the last `span` candles, for charts of a fixed time such as a year. Others keep the default width of a candle. */
  private showSpan() {
    const count = Math.min(this.setup?.span ?? 0, this.displayed?.data.length ?? 0);
    if (!count) return;
    const width = this.chart.getSize(mainPane, 'main')?.width ?? 0;
    this.spaceBars((width - endSpace) / count);
    this.spanLayout = { barSpace: this.chart.getBarSpace().bar, width: this.host.clientWidth };
  }

  /** Shows the whole time span again after a rotation, unless the user has zoomed. */
  private fitSpanToWidth() {
    const { chart, host, spanLayout } = this;
    if (!spanLayout) return;
    const hasZoomed = chart.getBarSpace().bar !== spanLayout.barSpace;
    const hasNewWidth = host.clientWidth !== spanLayout.width;
    // Wait for the library's layout, which determines the new width of the candle area.
    if (hasNewWidth && !hasZoomed) queueMicrotask(() => this.showSpan());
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
    // The point has no meaning. It is required for the reason given in `drawLines`.
    this.chart.createOverlay({ name: tradeMarksName, points: [{ value: 0 }], extendData: drawn });
  }

  /** Applies the settings that have changed. */
  applySetup(setup: KlineSetup) {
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
    const areIndicatorsDrawn = isSamePrecision && isEqual(lastSetup.indicators, indicators);
    if (!areIndicatorsDrawn) this.panes.draw(indicators, precision);
  }
}
