import type { ImageLoadEventData } from 'expo-image';
import { useState } from 'react';

/** Aspect ratio (width / height) of the highest allowed picture. */
const minRatio = 3 / 4;

/** Aspect ratio of a picture: its own on the post's page, and `defaultRatio` in lists. */
export const usePictureRatio = (isWhole: boolean, defaultRatio: number) => {
  const [aspectRatio, setRatio] = useState(defaultRatio);
  return {
    aspectRatio,
    onLoad: ({ source: { width, height } }: Pick<ImageLoadEventData, 'source'>) => {
      if (isWhole && width && height) setRatio(Math.max(width / height, minRatio));
    },
  };
};
