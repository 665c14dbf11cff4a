import { type Chart, type Crosshair, dispose, init, type KLineData } from 'klinecharts';
import type { Candle, KlineData } from '@/market/chart/candles/Candle';
import { mergeKlineData } from '@/market/chart/candles/mergeKlineData';
import type { HandleLine } from '@/market/chart/handleLines';
import type { ChartIndicator } from '@/market/views/chart/planIndicators';
import { maxDecimals } from '@/network/number/maxDecimals';
import { isRecord } from '@/network/values';
import type { ChartMessage, KlineSetup, SelectedCandle } from './chartMessages';
import { chartTexts, periodOf } from './chartTexts';
import { klineStyles } from './klineStyles';
import { letPageScroll, longTap } from './letPageScroll';
import { registerOwnIndicators } from './ownIndicators';
import { priceLinesName, registerPriceLines } from './priceLines';
import { type DrawnTrades, registerTradeMarks, tradeMarksName } from './tradeMarks';

/** The height of the candles' area against that of one indicator below them. */
export const VelkorKlineViewAreaProportion = 3;

interface Events {
  /** The oldest candle is on screen. */
  onLoadMore: () => void;
  onSelect: (selected: SelectedCandle | undefined) => void;
  /** The prices at the right take so much. */
  onAxisWidth: (width: number) => void;
}

const mainPane = 'candle_pane';
const timeAxisHeight = 18;
/** A time that would be cut off at the edge is left out. */
const halfTickText = 32;
/** The line of an indicator's values stands above its drawing. */
const valuesHeight = 24;
/** About as much room as one of the values over the candles takes, and a row of them. */
const legendWidth = 80;
const legendRow = 14;
/** The highest price is written at its candle. */
const extremeHeight = 16;
/** Above the highest candle, as a part of the height. */
const usualGap = 0.2;
/** Their values are prices, or differences of prices. */
const pricedIndicators = new Set(['MACD', 'DMA', 'ATR']);
/** Their values lie about 0 or 100. */
const indexIndicators = new Set(['RSI', 'KDJ', 'WR', 'CCI', 'ROC', 'DMI', 'VR', 'PSY', 'BIAS']);

const precisionOf = (type: string, pricePrecision: number) => {
  if (pricedIndicators.has(type)) return { precision: pricePrecision };
  return indexIndicators.has(type) ? { precision: 2 } : {};
};
const candleSpace = 7;
/** Between the newest candle and the price axis. */
const roomAtEnd = 40;
/** A finger that goes farther, in pixels, doesn't tap. */
const tapReach = 10;
/** Scrolling tells of the oldest candle with every frame. */
const loadMoreGap = 300;

registerOwnIndicators();
registerPriceLines();
registerTradeMarks();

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

/** What the library takes for no cross, though its types don't say so. */
const noCross = undefined as unknown as Crosshair;

const xOf = (cross: unknown) => (isRecord(cross) && typeof cross.x === 'number' ? cross.x : undefined);

/** A candle chart on a canvas. It draws what it is told, and tells what the user does with it. */
export class KlineChart {
  private readonly chart: Chart;
  private readonly resizing = new ResizeObserver(() => this.shareHeight());
  private shown?: KlineData;
  private setup?: KlineSetup;
  private hasFallen = false;
  private subPanes: string[] = [];
  private prepend?: (bars: KLineData[], more: { forward: boolean }) => void;
  private append?: (bar: KLineData) => void;
  private askedForMoreAt = 0;
  private selectedTime?: number;
  /** Also where it stands beside all candles. */
  private hasCross = false;

  constructor(
    private readonly host: HTMLElement,
    private readonly events: Events,
  ) {
    // A line of a whole year takes less than a pixel a day.
    const chart = init(host, { layout: { barSpaceLimit: { min: 0.5 } } });
    if (!chart) throw new Error('The chart has no place to be drawn');
    this.chart = chart;
    // On a hidden page the chart has no height. Reckoning with that fails, and the library would never draw anew.
    const resize = chart.resize.bind(chart);
    chart.resize = () => {
      if (host.clientHeight > 0) resize();
    };
    letPageScroll(host);
    // The library puts it before all else that the Tab key reaches.
    host.firstElementChild?.setAttribute('tabindex', '-1');
    this.spaceBars(candleSpace);
    chart.subscribeAction('onCrosshairChange', (cross) => this.select(xOf(cross)));
    chart.setDataLoader({
      getBars: ({ type, callback }) => {
        if (type === 'init') {
          this.prepend = undefined;
          const { data = [], hasMore = false } = this.shown ?? {};
          callback(data.map(toBar), { forward: hasMore });
        } else if (type === 'forward') {
          // The answer comes whenever the app has it; until then the chart may ask again.
          this.prepend = callback;
          callback([], { forward: true });
          this.askForMore();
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
    // The library tells when the cross moves, not when it goes.
    host.addEventListener('mouseleave', () => this.select(undefined));
    host.addEventListener('touchstart', (event) => this.takeTouch(event), { passive: true, capture: true });
    this.resizing.observe(host);
  }

  dispose() {
    this.resizing.disconnect();
    dispose(this.host);
  }

  receive(message: ChartMessage) {
    if (message.type === 'push') this.push(message.candle);
    else if (message.type === 'update') this.join(message.data);
    else if (message.type === 'updateHandleLine') this.drawLines(message.data);
    else if (message.type === 'updateTrades') this.markTrades(message.data);
    else {
      this.select(undefined);
      this.shown = undefined;
      this.chart.resetData();
    }
  }

  /** A live candle must also outlast the chart's next drawing from the start. */
  private push(candle: Candle) {
    const { shown } = this;
    if (shown?.data.length) this.shown = mergeKlineData(shown, { ...shown, data: [candle] });
    this.append?.(toBar(candle));
    this.turnLine();
  }

  private join(page: KlineData) {
    const { shown } = this;
    const first = shown?.data[0]?.time;
    const isOlder = first !== undefined && (page.data.at(-1)?.time ?? first) < first;
    this.shown = shown?.data.length && page.data.length ? mergeKlineData(shown, page) : page;
    this.turnLine();
    if (isOlder && this.prepend) this.prepend(page.data.map(toBar), { forward: page.hasMore });
    else {
      this.chart.resetData();
      // The new prices set the width of their axis first.
      queueMicrotask(() => {
        if (!shown) this.showSpan();
        this.events.onAxisWidth(this.chart.getSize(mainPane, 'yAxis')?.width ?? 0);
      });
    }
  }

  /** The price may cross the one at which the line begins. */
  private turnLine() {
    const { setup, shown: { data = [] } = {} } = this;
    const first = data[Math.max(0, data.length - (setup?.span ?? data.length))]?.close ?? 0;
    const hasFallen = (data.at(-1)?.close ?? first) < first;
    if (!setup?.isLine || hasFallen === this.hasFallen) return;
    this.hasFallen = hasFallen;
    this.chart.setStyles(klineStyles(setup, hasFallen));
  }

  private showSpan() {
    const count = Math.min(this.setup?.span ?? 0, this.shown?.data.length ?? 0);
    const width = this.chart.getSize(mainPane, 'main')?.width ?? 0;
    if (count) this.spaceBars((width - roomAtEnd) / count);
  }

  /** The room at the end would grow and shrink with the candles. */
  private spaceBars(space: number) {
    this.chart.setBarSpace(space);
    this.chart.setOffsetRightDistance(roomAtEnd);
  }

  private askForMore() {
    if (Date.now() - this.askedForMoreAt < loadMoreGap) return;
    this.askedForMoreAt = Date.now();
    this.events.onLoadMore();
  }

  private select(x: number | undefined) {
    this.hasCross = x !== undefined;
    const place = x === undefined ? undefined : this.chart.convertFromPixel([{ x }], { paneId: mainPane });
    const [point] = Array.isArray(place) ? place : [];
    const bar = point?.dataIndex === undefined ? undefined : this.chart.getDataList()[point.dataIndex];
    if (bar?.timestamp === this.selectedTime) return;
    this.selectedTime = bar?.timestamp;
    const isAtLeft = (x ?? 0) < this.host.clientWidth / 2;
    this.events.onSelect(bar && { candle: toCandle(bar), isAtLeft });
  }

  private putCross(cross = noCross) {
    this.chart.executeAction('onCrosshairChange', cross);
    this.select(cross?.x);
  }

  /** A tap shows the cross, and the next one takes it away, wherever it is. The library decides by how far they lie apart. */
  private takeTouch({ touches: [finger], timeStamp }: TouchEvent) {
    const { hasCross: hadCross } = this;
    this.putCross();
    if (!finger) return;
    const end = ({ changedTouches: [lifted], timeStamp: endedAt }: TouchEvent) => {
      const way = lifted
        ? Math.hypot(lifted.clientX - finger.clientX, lifted.clientY - finger.clientY)
        : tapReach;
      if (way >= tapReach || endedAt - timeStamp >= longTap) return;
      if (hadCross) this.putCross();
      else if (!this.hasCross) this.putCross(this.crossAt(finger));
    };
    // The library listens at the document's root: it has its say first.
    this.host.ownerDocument.addEventListener('touchend', end, { once: true, passive: true });
  }

  /** Nothing beside the drawing, where the prices and times stand. */
  private crossAt({ clientX, clientY }: Touch): Crosshair | undefined {
    const { left, top } = this.host.getBoundingClientRect();
    const [x, y] = [clientX - left, clientY - top];
    for (const paneId of [mainPane, ...this.subPanes]) {
      const drawing = this.chart.getSize(paneId, 'main');
      if (!drawing || x >= drawing.left + drawing.width) continue;
      if (y >= drawing.top && y < drawing.top + drawing.height)
        return { x: x - drawing.left, y: y - drawing.top, paneId };
    }
    return undefined;
  }

  private drawLines(lines: HandleLine[]) {
    this.chart.removeOverlay({ name: priceLinesName });
    // Without any it still keeps the axis readable. The library would let the user draw what has no point.
    const points = [...lines.map(({ price }) => ({ value: price })), { value: 0 }];
    this.chart.createOverlay({ name: priceLinesName, points, extendData: lines });
  }

  private markTrades(drawn: DrawnTrades) {
    this.chart.removeOverlay({ name: tradeMarksName });
    if (!drawn.trades.length) return;
    this.chart.createOverlay({ name: tradeMarksName, points: [{ value: 0 }], extendData: drawn });
  }

  setUp(setup: KlineSetup) {
    const { chart, setup: before } = this;
    // Each drawing of the page around it brings a new one, mostly with the same in it.
    if (isEqual(before, setup)) return;
    this.setup = setup;
    const { enableYAxisScale, indicators, interval, precision = maxDecimals } = setup;
    chart.setStyles(klineStyles(setup, this.hasFallen));
    const { decimalFold, formatter, thousandsSeparator } = chartTexts(setup);
    chart.setFormatter(formatter);
    chart.setThousandsSeparator(thousandsSeparator);
    chart.setDecimalFold(decimalFold);
    chart.overrideYAxis({ paneId: mainPane, scrollZoomEnabled: enableYAxisScale });
    const isSamePrecision = before !== undefined && before.precision === setup.precision;
    if (!isSamePrecision) chart.setSymbol({ ticker: '', pricePrecision: precision, volumePrecision: 2 });
    if (before?.interval !== interval) chart.setPeriod(periodOf(interval));
    if (before?.span !== undefined && setup.span === undefined) this.spaceBars(candleSpace);
    const isDrawn = isSamePrecision && isEqual(before.indicators, indicators);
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
      this.chart.createIndicator(indicator, isMain);
      if (!isMain) this.chart.overrideYAxis({ paneId, gap: { top: valuesHeight, bottom: 2 } });
    }
    this.makeRoomForLegend(indicators.filter(({ isMain }) => isMain));
    this.shareHeight();
  }

  /** What is written of the lines over the candles stands above them. */
  private makeRoomForLegend(shown: ChartIndicator[]) {
    const width = this.chart.getSize(mainPane, 'main')?.width ?? this.host.clientWidth;
    const rows = shown.map(({ colors }) => Math.ceil(((colors.length + 1) * legendWidth) / width));
    const top = rows.reduce((sum, count) => sum + count * legendRow, extremeHeight);
    this.chart.overrideYAxis({ paneId: mainPane, gap: { top: shown.length > 1 ? top : usualGap } });
  }

  /** The candles get their share of the height, and each indicator below them one part. */
  private shareHeight() {
    const count = this.subPanes.length;
    const part = this.host.clientHeight / (VelkorKlineViewAreaProportion + count);
    const height = part - timeAxisHeight / count;
    for (const id of this.subPanes)
      this.chart.setPaneOptions({ id, height, minHeight: 24, dragEnabled: false });
  }
}
