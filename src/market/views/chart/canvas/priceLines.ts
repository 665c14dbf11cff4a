import { type Chart, type OverlayTemplate, registerOverlay, utils, type YAxis } from 'klinecharts';
import type { HandleLine } from '@/market/chart/handleLines';
import { haveRoom } from './haveRoom';
import { fontFamily, tagStyle } from './klineStyles';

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
/** At the top stand the values of the indicators, the last ones in a second line where the chart is narrow. */
const valuesHeight = 24;
const secondValues = { width: 104, height: 44 };

/** The latest price has a place of its own on the axis, and below it the time until the candle closes. */
const latestPlaces = (chart: Chart, yAxis: YAxis | null) => {
  const latest = chart.getDataList().at(-1)?.close;
  if (latest === undefined || !yAxis) return [];
  const y = yAxis.convertToPixel(latest);
  return [y, y + tagHeight];
};

const tickWidth = 12;

const lineOf = ({ color, line, isTick }: HandleLine, y: number, width: number) => ({
  type: 'line',
  attrs: {
    coordinates: [
      { x: isTick ? width - tickWidth : 0, y },
      { x: width, y },
    ],
  },
  styles: {
    style: line?.style ?? (isTick ? 'solid' : 'dashed'),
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

/** Whose words have room; ticks have none, and take none from others. */
const areReadable = (lines: readonly HandleLine[], heights: number[], size: number, taken?: number[]) => {
  const named = heights.filter((_, i) => !lines[i]?.isTick);
  const hasRoom = haveRoom(named, size, taken);
  let place = 0;
  return heights.map((_, i) => !lines[i]?.isTick && hasRoom[place++] === true);
};

/** All lines at once: each has to know where the others are. Its points are their prices. */
const priceLines: OverlayTemplate<HandleLine[]> = {
  name: priceLinesName,
  totalStep: 2,
  lock: true,
  createPointFigures: ({ overlay: { extendData: lines }, coordinates, bounding: { width }, yAxis }) => {
    const heights = coordinates.map(({ y }) => y);
    const isReadable = areReadable(lines, heights, labelHeight);
    return [
      ...lines.flatMap((line, i) => bandOf(line, heights[i] ?? 0, width, yAxis)),
      ...lines.map((line, i) => lineOf(line, heights[i] ?? 0, width)),
      ...lines.flatMap((line, i) => {
        const y = heights[i] ?? 0;
        return isReadable[i] && y > valuesHeight ? labelOf(line, y) : [];
      }),
    ];
  },
  createYAxisFigures: ({ chart, overlay, coordinates, bounding: { width }, yAxis }) => {
    const heights = coordinates.map(({ y }) => y);
    const isReadable = areReadable(overlay.extendData, heights, tagHeight, latestPlaces(chart, yAxis));
    return overlay.extendData.flatMap(({ color, price, tag }, i) => {
      if (!isReadable[i]) return [];
      const isFitting = utils.calcTextWidth(tag, label.size, 'normal', fontFamily) + 8 <= width;
      const digits = price.toFixed(chart.getSymbol()?.pricePrecision);
      const text = isFitting ? tag.trim() : chart.getThousandsSeparator().format(digits);
      return {
        type: 'text',
        attrs: { x: width, y: heights[i] ?? 0, width, text, align: 'right', baseline: 'middle' },
        styles: { ...tagStyle, backgroundColor: color },
        ignoreEvent: true,
      };
    });
  },
};

export const registerPriceLines = () => registerOverlay(priceLines);
