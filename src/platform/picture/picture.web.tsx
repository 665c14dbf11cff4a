import { useEffect, useState } from 'react';
import { runWhenStill } from '@/platform/page/runWhenStill';
import type { PictureProps } from './picture';

/** Pictures that were loaded before and are cached by the browser. */
const fetched = new Set<string>();

/**
 * Delays the address while a list scrolls fast and reuses a row for another picture. Loading pictures that disappear immediately
 * would take more time than rendering all rows.
 */
const useStillAddress = (uri: string): string | undefined => {
  const [settledUri, setSettledUri] = useState(uri);
  const isMoving = settledUri !== uri && !fetched.has(uri);
  useEffect(() => (isMoving ? runWhenStill(() => setSettledUri(uri)) : undefined), [isMoving, uri]);
  return isMoving ? undefined : uri;
};

/**
 * A plain element, as lists render hundreds of pictures while scrolling. When the address changes, `key` replaces the
 * element, which would otherwise show the previous picture until the new one is loaded.
 */
export const Picture = ({ uri, side, color, onError }: PictureProps) => {
  const address = useStillAddress(uri);
  return (
    <img
      key={address}
      src={address}
      alt=""
      width={side}
      height={side}
      decoding="async"
      draggable={false}
      onLoad={() => fetched.add(uri)}
      onError={onError}
      style={{ flexShrink: 0, borderRadius: side / 2, objectFit: 'contain', backgroundColor: color }}
    />
  );
};
