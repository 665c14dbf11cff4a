import { useRightToLeft } from '@/base/texts/useRightToLeft';

const positionsIn = (tabWidths: readonly number[], insetIn: (tabWidth: number) => number) => {
  let start = 0;
  return tabWidths.map((tabWidth) => {
    const position = start + insetIn(tabWidth);
    start += tabWidth;
    return position;
  });
};

/**
 * Ranges for `interpolate` that move an indicator with the pager. `insetIn`: distance between a tab's start and the indicator.
 */
export const useTabRange = (tabWidths: readonly number[], insetIn: (tabWidth: number) => number) => {
  const positions = positionsIn(tabWidths, insetIn);
  // `interpolate` needs at least two values.
  const range = positions.length < 2 ? [positions[0] ?? 0, positions[0] ?? 0] : positions;
  const direction = useRightToLeft() ? -1 : 1;
  return {
    inputRange: range.map((_, index) => index),
    outputRange: range.map((position) => position * direction),
  };
};
