/** Maximum number of lines of an indicator. */
export const IndicatorLineUpLimit = 10;

/** Colors that users can choose for lines. By default, the first line has the first color, and so on. */
export const IndicatorLineColorList = [
  '#FFA84B',
  '#5FC3D7',
  '#F477F6',
  '#9076C7',
  '#6B9AEF',
  '#69DFB4',
  '#E06C91',
  '#67BA76',
  '#E88E82',
  '#FFDB58',
];
