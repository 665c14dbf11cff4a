import { useStr } from '@/base/texts/translate';
import { usePositionMode } from '@/futures/account/positionMode';

/** BUYSELL is the one-way mode, OPENCLOSE the hedge mode. */
const texts = {
  LONG: { BUYSELL: 'trading_buy', OPENCLOSE: 'tag_position_long' },
  SHORT: { BUYSELL: 'trading_sell', OPENCLOSE: 'tag_position_short' },
} as const;

/** Label for the side of a position. In one-way mode it uses the words of the orders. */
export const usePositionSideTag = (side: 'LONG' | 'SHORT' | 'unknown') => {
  const st = useStr();
  // While the account is loading, use the words that are right in both modes.
  const mode = usePositionMode() ?? 'OPENCLOSE';
  return side === 'unknown' ? undefined : { text: st(texts[side][mode]), isRise: side === 'LONG' };
};
