import type { KlineData } from './Candle';

/** Merges a page into the loaded candles. Candles of the page replace older versions. Neither list may be empty. */
export const mergeKlineData = (loaded: KlineData, page: KlineData): KlineData => {
  const first = page.data[0]?.time ?? 0;
  const last = page.data.at(-1)?.time ?? 0;
  // An older page, which also says whether even older candles exist.
  if (first <= (loaded.data[0]?.time ?? 0)) {
    const later = loaded.data.filter(({ time }) => time > last);
    return { ...loaded, data: [...page.data, ...later], hasMore: page.hasMore };
  }
  // A newer page reaches up to the latest candle.
  const earlier = loaded.data.filter(({ time }) => time < first);
  return { ...loaded, data: [...earlier, ...page.data] };
};
