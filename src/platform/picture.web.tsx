import type { PictureProps } from './picture';

/**
 * Lists draw hundreds of them while they scroll: one plain element each. Another picture gets another element, or the
 * last one would stay until it has arrived.
 */
export const Picture = ({ uri, side, color, onError }: PictureProps) => (
  <img
    key={uri}
    src={uri}
    alt=""
    width={side}
    height={side}
    decoding="async"
    draggable={false}
    onError={onError}
    style={{ flexShrink: 0, borderRadius: side / 2, objectFit: 'contain', backgroundColor: color }}
  />
);
