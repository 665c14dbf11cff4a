import { useRightToLeft } from '@/base/texts/useRightToLeft';

const placesIn = (tabWidths: readonly number[], insetIn: (tabWidth: number) => number) => {
  let start = 0;
  return tabWidths.map((tabWidth) => {
    const place = start + insetIn(tabWidth);
    start += tabWidth;
    return place;
  });
};

/**
 * For `interpolate`: where an indicator stands at each position of the pager. `insetIn` tells how far after a tab's start that
 * is.
 */
export const useTabRange = (tabWidths: readonly number[], insetIn: (tabWidth: number) => number) => {
  const places = placesIn(tabWidths, insetIn);
  // One point alone is no range.
  const range = places.length < 2 ? [places[0] ?? 0, places[0] ?? 0] : places;
  const turn = useRightToLeft() ? -1 : 1;
  return { inputRange: range.map((_, index) => index), outputRange: range.map((place) => place * turn) };
};
