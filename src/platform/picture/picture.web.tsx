import { useEffect, useState } from 'react';
import { whenStill } from '@/platform/page/whenStill';
import type { PictureProps } from './picture';

/** The addresses of pictures that were shown before: browsers have these at hand. */
const fetched = new Set<string>();

/**
 * The address to draw; nothing while the list moves too quickly to be read. To fetch pictures that have gone from the screen
 * before they arrive costs a browser more than all else in their rows.
 */
const useStillAddress = (uri: string): string | undefined => {
  const [still, setStill] = useState(uri);
  const isMoving = still !== uri && !fetched.has(uri);
  useEffect(() => (isMoving ? whenStill(() => setStill(uri)) : undefined), [isMoving, uri]);
  return isMoving ? undefined : uri;
};

/**
 * Lists draw hundreds of them while they scroll: one plain element each. Another picture gets another element, or the
 * last one would stay until it has arrived.
 */
export const Picture = ({ uri, side, color, onError }: PictureProps) => (
  <img
    key={uri}
    src={useStillAddress(uri)}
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
