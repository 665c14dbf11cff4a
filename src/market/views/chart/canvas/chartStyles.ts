import type { DeepPartial, Styles } from 'klinecharts';
import type { KlineSetup } from './chartMessages';

/** Fonts with tabular digits. */
export const fontFamily = '"Helvetica Neue", Roboto, Arial, "Liberation Sans", sans-serif';

const text = { family: fontFamily, size: 10, weight: 'normal' };
/** Style of the labels on the axes. */
export const tagStyle = {
  ...text,
  color: '#FFFFFF',
  style: 'fill' as const,
  borderSize: 0,
  borderRadius: 2,
  paddingLeft: 4,
  paddingRight: 4,
  paddingTop: 3,
  paddingBottom: 3,
};

/** Styles for the chart library. `hasFallen` selects the colour of a line chart. */
export const chartStyles = (
  { colors, isLine, showCountDown }: KlineSetup,
  hasFallen: boolean,
): DeepPartial<Styles> => {
  const { increase, decrease, axisText, crosshair, crosshairText, grid } = colors;
  const change = { upColor: increase, downColor: decrease, noChangeColor: axisText };
  const line = hasFallen ? decrease : increase;
  const gridLine = { style: 'solid' as const, size: 1, color: grid };
  const axis = {
    axisLine: { show: false },
    tickLine: { show: false },
    tickText: { ...text, color: axisText },
  };
  const crossLine = {
    line: { style: 'dashed' as const, dashedValue: [3, 3], size: 1, color: crosshair },
    text: { ...tagStyle, color: crosshairText, backgroundColor: crosshair, borderColor: crosshair },
  };
  // Marks of the highest and lowest price. The library calls the size and family of their font `textSize` and `textFamily`.
  const extreme = { ...text, color: crosshair, textSize: 10, textFamily: fontFamily };
  // The last two digits are the opacity.
  const bars = { ...change, upColor: `${increase}99`, downColor: `${decrease}99` };
  return {
    // Line charts have no grid.
    grid: { show: !isLine, horizontal: gridLine, vertical: gridLine },
    candle: {
      type: isLine ? 'area' : 'candle_solid',
      bar: {
        ...change,
        upBorderColor: increase,
        downBorderColor: decrease,
        noChangeBorderColor: axisText,
        upWickColor: increase,
        downWickColor: decrease,
        noChangeWickColor: axisText,
      },
      area: {
        lineSize: 2,
        lineColor: line,
        backgroundColor: [
          { offset: 0, color: `${line}00` },
          { offset: 1, color: `${line}33` },
        ],
        // Without animation, as it would redraw the whole chart with each frame.
        point: { color: line, radius: 3, rippleColor: `${line}4D`, rippleRadius: 7, animation: false },
      },
      priceMark: {
        high: extreme,
        low: extreme,
        last: {
          ...(isLine ? { upColor: line, downColor: line, noChangeColor: line } : change),
          line: { style: 'dashed', dashedValue: [3, 3], size: 1 },
          text: tagStyle,
          // Hidden with `show`, as the library merges lists: an empty one would have no effect.
          extendTexts: [{ ...tagStyle, show: showCountDown, position: 'below_price', updateInterval: 1000 }],
        },
      },
      // Disabled, as the app shows the details of a candle itself. `offsetLeft` also moves the values of indicators.
      tooltip: { showRule: 'none', offsetLeft: 12 },
    },
    indicator: {
      ohlc: bars,
      bars: [{ ...bars, style: 'fill', borderSize: 0 }],
      circles: [{ ...change, style: 'fill' }],
      tooltip: {
        offsetTop: 4,
        offsetLeft: 12,
        title: { ...text, color: axisText, marginTop: 2, marginBottom: 2, marginLeft: 0 },
        legend: {
          ...text,
          color: axisText,
          marginTop: 2,
          marginBottom: 2,
          marginLeft: 0,
          defaultValue: '--',
        },
      },
    },
    xAxis: { ...axis, size: 18 },
    yAxis: axis,
    separator: { size: 1, color: grid, fill: true, activeBackgroundColor: 'transparent' },
    crosshair: { horizontal: crossLine, vertical: crossLine },
  };
};
