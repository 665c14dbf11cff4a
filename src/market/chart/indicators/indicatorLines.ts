/** Maximum number of lines of an indicator. */
export const IndicatorLineUpLimit = 10;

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
