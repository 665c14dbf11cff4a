import { useStr } from '@/base/texts/translate';
import { usePositionMode } from '@/futures/account/positionMode';

const texts = {
  LONG: { BUYSELL: 'trading_buy', OPENCLOSE: 'tag_position_long' },
  SHORT: { BUYSELL: 'trading_sell', OPENCLOSE: 'tag_position_short' },
} as const;

/** The direction of a position: where a pair has only one, in the words of the orders that build it. */
export const usePositionSideTag = (side: 'LONG' | 'SHORT' | 'unknown') => {
  const st = useStr();
  // Until the account is known, the words that are right for both.
  const mode = usePositionMode() ?? 'OPENCLOSE';
  return side === 'unknown' ? undefined : { text: st(texts[side][mode]), isRise: side === 'LONG' };
};
