import { type Exits, problemOf } from '@/futures/exits/exit';
import { useOneClickHolding } from '@/futures/exits/useHolding';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';

// Exports one-click functions under their public names. Pages of this app import the original files.

/** Validation errors of both exits of an open position at current prices. */
export const useTPSLState = ([tp, sl]: Exits, order: OneClickPosition) => {
  const holding = useOneClickHolding(order);
  return { tp: problemOf(tp, holding), sl: problemOf(sl, holding) };
};

export { problemOf as getTPOrSLState } from '@/futures/exits/exit';
export { setOneClick as editOrderTPSL } from '@/futures/exits/setOneClick';
export {
  useOneClickHolding as useActiveTPSLLimit,
  useOpeningHolding as useOpenTPSLLimit,
} from '@/futures/exits/useHolding';
export { OneClickAPI as SimpleFuturesAPI } from '@/futures/oneClick/OneClickAPI';
export * as SimpleFuturesUtils from '@/futures/oneClick/figures';
export { OneClickTerms as SimpleFutures } from '@/futures/terms/oneClick';
