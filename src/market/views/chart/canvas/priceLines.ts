import {
  type Chart,
  type Coordinate,
  type OverlayTemplate,
  registerOverlay,
  utils,
  type YAxis,
} from 'klinecharts';
import type { ChartPriceLine } from '@/market/chart/chartPriceLines';
import { fontFamily, tagStyle } from './chartStyles';
import { linesWithoutLabels, partlyHiddenAxisLabels, positionsWithoutOverlap } from './labelPositions';

// Draws horizontal lines in the chart, at the prices of the user's orders and positions. In this file, a label is the text at the
// left end of a line, a tag is the coloured box on the price axis at its right end, and axis labels are the plain prices on that
// axis. Grids can have dozens of orders: most of them have neither a label nor a tag, and are only a short mark at the right end.

export const priceLinesName = 'handleLines';

const label = {
  size: 11,
  family: fontFamily,
  paddingLeft: 6,
  paddingRight: 6,
  paddingTop: 3,
  paddingBottom: 3,
};
const labelHeight = 20;
const tagHeight = 18;
/** Height of the tags that the library draws on the axis: the latest price, and the countdown. */
const latestTagHeight = tagStyle.size + tagStyle.paddingTop + tagStyle.paddingBottom;
/** The values of the indicators are written at the top left, where labels must not hide them. Height of this row. */
const indicatorRowHeight = 24;
/** On narrow charts, the values need a short second row. Its width, and the height of both rows together. */
const secondIndicatorRow = { width: 104, bottom: 44 };

const latestOf = (chart: Chart) => chart.getDataList().at(-1)?.close;

/** Positions of the latest price on the axis, and of the countdown below it, which the library draws. */
const latestTagPositions = (chart: Chart, yAxis: YAxis | null) => {
  const latest = latestOf(chart);
  if (latest === undefined || !yAxis) return [];
  const y = yAxis.convertToNicePixel(latest);
  const hasTime = chart.getStyles().candle.priceMark.last.extendTexts.some(({ show }) => show);
  return hasTime ? [y, y + latestTagHeight] : [y];
};

/** Leaves out the overlay's last point, which belongs to no line. */
const linePositionsOf = (lines: readonly ChartPriceLine[], points: readonly Coordinate[]) =>
  points.slice(0, lines.length).map(({ y }) => y);

const shortMarkWidth = 12;

const lineOf = ({ color, line }: ChartPriceLine, y: number, width: number, isShortMark: boolean) => ({
  type: 'line',
  attrs: {
    coordinates: [
      { x: isShortMark ? width - shortMarkWidth : 0, y },
      { x: width, y },
    ],
  },
  styles: {
    style: line?.style ?? 'dashed',
    color: line?.color ?? color,
    size: 1,
    dashedValue: [4, 3],
  },
  ignoreEvent: true,
});

const bandOf = ({ band }: ChartPriceLine, y: number, width: number, yAxis: YAxis | null) => {
  if (!band || !yAxis) return [];
  const end = yAxis.convertToPixel(band.to);
  return {
    type: 'rect',
    attrs: { x: 0, y: Math.min(y, end), width, height: Math.abs(end - y) },
    styles: { style: 'fill', color: band.color },
    ignoreEvent: true,
  };
};

const labelOf = ({ color, left, tag }: ChartPriceLine, y: number) => ({
  type: 'text',
  attrs: {
    x: y < secondIndicatorRow.bottom ? secondIndicatorRow.width : 8,
    y,
    text: left?.text ?? tag,
    align: 'left',
    baseline: 'middle',
  },
  styles: left
    ? {
        ...label,
        style: 'stroke_fill',
        color: left.textColor,
        size: left.fontSize,
        family: `${left.textFontFamily}, ${fontFamily}`,
        backgroundColor: left.backgroundColor,
        borderColor: left.borderColor,
        borderSize: 1,
        borderRadius: 4,
      }
    : { ...label, color: '#FFFFFF', backgroundColor: color, borderRadius: 4 },
  ignoreEvent: true,
});

/**
 * All lines are one overlay of the chart library, as their labels must not overlap. Its points are the prices, and a last one at 0:
 * without any point, the library would let the user draw the overlay.
 */
const priceLines: OverlayTemplate<ChartPriceLine[]> = {
  name: priceLinesName,
  totalStep: 2,
  lock: true,
  createPointFigures: ({ chart, overlay: { extendData: lines }, coordinates, bounding, yAxis }) => {
    const { width, height } = bounding;
    const linePositions = linePositionsOf(lines, coordinates);
    const labelPositions = positionsWithoutOverlap(linePositions, {
      size: labelHeight,
      height,
      omittedLines: linesWithoutLabels(lines, latestOf(chart)),
    });
    return [
      ...lines.flatMap((line, i) => bandOf(line, linePositions[i] ?? 0, width, yAxis)),
      ...lines.map((line, i) => {
        const hasLabel = labelPositions[i] !== undefined;
        const isShortMark = line.isOfBot === true && !hasLabel;
        return lineOf(line, linePositions[i] ?? 0, width, isShortMark);
      }),
      ...lines.flatMap((line, i) => {
        // Omits lines without a label, and labels at the very top, which would hide the values of the indicators.
        const y = labelPositions[i] ?? 0;
        return y > indicatorRowHeight ? labelOf(line, y) : [];
      }),
    ];
  },
  createYAxisFigures: ({ chart, overlay: { extendData: lines }, coordinates, bounding, yAxis }) => {
    const { width, height } = bounding;
    const libraryTags = latestTagPositions(chart, yAxis);
    const tagPositions = positionsWithoutOverlap(linePositionsOf(lines, coordinates), {
      size: tagHeight,
      height,
      omittedLines: linesWithoutLabels(lines, latestOf(chart)),
      occupiedPositions: libraryTags,
    });
    // An axis label behind a tag would be cut off, so the rest of it is painted over.
    const partsToCover = partlyHiddenAxisLabels(yAxis?.getTicks().map(({ coord }) => coord) ?? [], {
      lineTags: tagPositions.flatMap((y) => y ?? []),
      libraryTags,
      size: latestTagHeight,
    });
    const covers = partsToCover.map(({ top, height: coverHeight }) => ({
      type: 'rect',
      attrs: { x: 0, y: top, width, height: coverHeight },
      // Uses the text colour of the crosshair, which equals the background colour of the page.
      styles: { style: 'fill', color: chart.getStyles().crosshair.horizontal.text.color },
      ignoreEvent: true,
    }));
    const tags = lines.flatMap(({ color, price, tag }, i) => {
      const y = tagPositions[i];
      if (y === undefined) return [];
      // Tags that are too wide show only the price. 8 is the horizontal padding of a tag.
      const fits = utils.calcTextWidth(tag, label.size, 'normal', fontFamily) + 8 <= width;
      const digits = price.toFixed(chart.getSymbol()?.pricePrecision);
      const text = fits ? tag.trim() : chart.getThousandsSeparator().format(digits);
      return {
        type: 'text',
        attrs: { x: width, y, width, text, align: 'right', baseline: 'middle' },
        styles: { ...tagStyle, backgroundColor: color },
        ignoreEvent: true,
      };
    });
    return [...covers, ...tags];
  },
};

export const registerPriceLines = () => registerOverlay(priceLines);
