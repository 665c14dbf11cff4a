import type { ImageLoadEventData } from 'expo-image';
import { useState } from 'react';

/** Aspect ratio (width / height) of the tallest picture that isn't cropped. */
const minRatio = 3 / 4;

/** Aspect ratio of a picture: its own on the post's page (`isOnOwnPage`), and `defaultRatio` in lists. */
export const usePictureRatio = (isOnOwnPage: boolean, defaultRatio: number) => {
  const [aspectRatio, setRatio] = useState(defaultRatio);
  return {
    aspectRatio,
    onLoad: ({ source: { width, height } }: Pick<ImageLoadEventData, 'source'>) => {
      if (isOnOwnPage && width && height) setRatio(Math.max(width / height, minRatio));
    },
  };
};
