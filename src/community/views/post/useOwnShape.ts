import type { ImageLoadEventData } from 'expo-image';
import { useState } from 'react';

/** A tower would push all else away. */
const tallest = 3 / 4;

/** A picture in its own proportions on its post's own page; among others, all have the same place. */
export const useOwnShape = (isWhole: boolean, usual: number) => {
  const [aspectRatio, setRatio] = useState(usual);
  return {
    aspectRatio,
    onLoad: ({ source: { width, height } }: Pick<ImageLoadEventData, 'source'>) => {
      if (isWhole && width && height) setRatio(Math.max(width / height, tallest));
    },
  };
};
