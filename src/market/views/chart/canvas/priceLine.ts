/*
 * Defines and registers a chart overlay that draws a horizontal line at a price, with a text at
 * its left end and a tag on the price axis. What it shows comes from the HandleLine in the
 * overlay's extendData, which both drawing functions read anew. An overlay can be created under
 * the exported name only after registration.
 */
import { type OverlayTemplate, registerOverlay, utils } from 'klinecharts';
import type { HandleLine } from '../../../chart/handleLines';
import { fontFamily, tagStyle } from './klineStyles';

export const priceLineName = 'handleLine';

const label = {
  size: 11,
  family: fontFamily,
  paddingLeft: 6,
  paddingRight: 6,
  paddingTop: 3,
  paddingBottom: 3,
};

const priceLine: OverlayTemplate<HandleLine> = {
  name: priceLineName,
  totalStep: 2,
  lock: true,
  // Without a coordinate for its point, nothing is drawn.
  createPointFigures: ({ overlay: { extendData }, coordinates: [at], bounding: { width } }) => {
    if (!at) return [];
    const { color, left, line, tag } = extendData;
    const { y } = at;
    const ends = [
      { x: 0, y },
      { x: width, y },
    ];
    const stroke = {
      style: line?.style ?? 'dashed',
      color: line?.color ?? color,
      size: 1,
      dashedValue: [4, 3],
    };
    const figures = [{ type: 'line', attrs: { coordinates: ends }, styles: stroke, ignoreEvent: true }];
    const text = left?.text ?? tag;
    // The shared label values come first, so that the size and font family of `left` replace them.
    const styles = left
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
      : { ...label, color: '#FFFFFF', backgroundColor: color, borderRadius: 4 };
    const attrs = { x: 8, y, text, align: 'left', baseline: 'middle' };
    return [...figures, { type: 'text', attrs, styles, ignoreEvent: true }];
  },
  createYAxisFigures: ({ chart, overlay: { extendData }, coordinates: [at], bounding: { width } }) => {
    if (!at) return [];
    const { color, price, tag } = extendData;
    // The tag is measured with its surrounding spaces, though it is drawn trimmed. If it and 8
    // spare pixels exceed the axis width, the price stands there instead.
    const isFitting = utils.calcTextWidth(tag, label.size, 'normal', fontFamily) + 8 <= width;
    // Without a symbol the precision is undefined, and toFixed then rounds to whole numbers.
    const priceText = chart.getThousandsSeparator().format(price.toFixed(chart.getSymbol()?.pricePrecision));
    const text = isFitting ? tag.trim() : priceText;
    return {
      type: 'text',
      attrs: { x: width, y: at.y, width, text, align: 'right', baseline: 'middle' },
      styles: { ...tagStyle, backgroundColor: color },
      ignoreEvent: true,
    };
  },
};

export const registerPriceLine = () => registerOverlay(priceLine);
