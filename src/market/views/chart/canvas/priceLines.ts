import {
  type Chart,
  type Coordinate,
  type OverlayTemplate,
  registerOverlay,
  utils,
  type YAxis,
} from 'klinecharts';
import type { HandleLine } from '@/market/chart/handleLines';
import { fontFamily, tagStyle } from './klineStyles';
import { placesOf, quietLines, restsOfFigures } from './linePlaces';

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
const latestHeight = tagStyle.size + tagStyle.paddingTop + tagStyle.paddingBottom;
/** At the top stand the values of the indicators, the last ones in a second line where the chart is narrow. */
const valuesHeight = 24;
const secondValues = { width: 104, height: 44 };

const latestOf = (chart: Chart) => chart.getDataList().at(-1)?.close;

/** The library draws the latest price on the axis, and below it the time until the candle closes. */
const latestPlaces = (chart: Chart, yAxis: YAxis | null) => {
  const latest = latestOf(chart);
  if (latest === undefined || !yAxis) return [];
  const y = yAxis.convertToNicePixel(latest);
  const hasTime = chart.getStyles().candle.priceMark.last.extendTexts.some(({ show }) => show);
  return hasTime ? [y, y + latestHeight] : [y];
};

const heightsOf = (lines: readonly HandleLine[], points: readonly Coordinate[]) =>
  points.slice(0, lines.length).map(({ y }) => y);

const tickWidth = 12;

const lineOf = ({ color, line }: HandleLine, y: number, width: number, isQuiet: boolean) => ({
  type: 'line',
  attrs: {
    coordinates: [
      { x: isQuiet ? width - tickWidth : 0, y },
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

const bandOf = ({ band }: HandleLine, y: number, width: number, yAxis: YAxis | null) => {
  if (!band || !yAxis) return [];
  const end = yAxis.convertToPixel(band.to);
  return {
    type: 'rect',
    attrs: { x: 0, y: Math.min(y, end), width, height: Math.abs(end - y) },
    styles: { style: 'fill', color: band.color },
    ignoreEvent: true,
  };
};

const labelOf = ({ color, left, tag }: HandleLine, y: number) => ({
  type: 'text',
  attrs: {
    x: y < secondValues.height ? secondValues.width : 8,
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

/** All lines at once: each has to know where the others are. Its first points are their prices. */
const priceLines: OverlayTemplate<HandleLine[]> = {
  name: priceLinesName,
  totalStep: 2,
  lock: true,
  createPointFigures: ({ chart, overlay: { extendData: lines }, coordinates, bounding, yAxis }) => {
    const { width, height } = bounding;
    const heights = heightsOf(lines, coordinates);
    const quiet = quietLines(lines, latestOf(chart));
    const places = placesOf(heights, { size: labelHeight, height, isQuiet: (i) => quiet.has(i) });
    return [
      ...lines.flatMap((line, i) => bandOf(line, heights[i] ?? 0, width, yAxis)),
      // Without room for its words, a bot's order only adds to the lines.
      ...lines.map((line, i) => {
        const isQuiet = quiet.has(i) || (line.isOfBot === true && places[i] === undefined);
        return lineOf(line, heights[i] ?? 0, width, isQuiet);
      }),
      ...lines.flatMap((line, i) => {
        const y = places[i] ?? 0;
        return y > valuesHeight ? labelOf(line, y) : [];
      }),
    ];
  },
  createYAxisFigures: ({ chart, overlay: { extendData: lines }, coordinates, bounding, yAxis }) => {
    const { width, height } = bounding;
    const quiet = quietLines(lines, latestOf(chart));
    const taken = latestPlaces(chart, yAxis);
    const places = placesOf(heightsOf(lines, coordinates), {
      size: tagHeight,
      height,
      isQuiet: (i) => quiet.has(i),
      taken,
    });
    const rests = restsOfFigures(yAxis?.getTicks().map(({ coord }) => coord) ?? [], {
      tags: places.flatMap((y) => y ?? []),
      latest: taken,
      size: latestHeight,
    });
    const covers = rests.map(({ top, height: left }) => ({
      type: 'rect',
      attrs: { x: 0, y: top, width, height: left },
      // The words on the cross have the colour of the page.
      styles: { style: 'fill', color: chart.getStyles().crosshair.horizontal.text.color },
      ignoreEvent: true,
    }));
    const tags = lines.flatMap(({ color, price, tag }, i) => {
      const y = places[i];
      if (y === undefined) return [];
      const isFitting = utils.calcTextWidth(tag, label.size, 'normal', fontFamily) + 8 <= width;
      const digits = price.toFixed(chart.getSymbol()?.pricePrecision);
      const text = isFitting ? tag.trim() : chart.getThousandsSeparator().format(digits);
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
