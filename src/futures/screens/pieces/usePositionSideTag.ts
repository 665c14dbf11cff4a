import { useStr } from '@/base/texts/translate';

/** The direction of a position, in one word on all pages. What one does is to buy or to sell; what one has is long or short. */
export const usePositionSideTag = (side: 'LONG' | 'SHORT' | 'unknown') => {
  const st = useStr();
  const isLong = side === 'LONG';
  return side === 'unknown'
    ? undefined
    : { text: st(isLong ? 'tag_position_long' : 'tag_position_short'), isRise: isLong };
};
