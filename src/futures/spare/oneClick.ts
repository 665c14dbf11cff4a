import { exitProblemOf, type Exits } from '@/futures/exits/exit';
import { useOneClickHolding } from '@/futures/exits/useHolding';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';

// Exports one-click functions under their public names. Pages of this app import the original files.

/** Validation errors of both exits of an open position at current prices. */
export const useTPSLState = ([tp, sl]: Exits, order: OneClickPosition) => {
  const holding = useOneClickHolding(order);
  return { tp: exitProblemOf(tp, holding), sl: exitProblemOf(sl, holding) };
};

export { exitProblemOf as getTPOrSLState } from '@/futures/exits/exit';
export { setOneClickExits as editOrderTPSL } from '@/futures/exits/setOneClickExits';
export {
  useOneClickHolding as useActiveTPSLLimit,
  useOpeningHolding as useOpenTPSLLimit,
} from '@/futures/exits/useHolding';
export { OneClickAPI as SimpleFuturesAPI } from '@/futures/oneClick/OneClickAPI';
export * as SimpleFuturesUtils from '@/futures/oneClick/figures';
export { OneClickTerms as SimpleFutures } from '@/futures/terms/oneClick';
