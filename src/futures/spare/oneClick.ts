import { type Exits, problemOf } from '../exits/exit';
import { useOneClickHolding } from '../exits/useHolding';
import type { OneClickPosition } from '../oneClick/OneClickPosition';

// Spare: one-click positions by the names that they have outside of this area. Pages import the files themselves.

/** What is wrong with both exits of an open position, at the prices of now. */
export const useTPSLState = ([tp, sl]: Exits, order: OneClickPosition) => {
  const holding = useOneClickHolding(order);
  return { tp: problemOf(tp, holding), sl: problemOf(sl, holding) };
};

export { problemOf as getTPOrSLState } from '../exits/exit';
export { setOneClick as editOrderTPSL } from '../exits/setOneClick';
export {
  useOneClickHolding as useActiveTPSLLimit,
  useOpeningHolding as useOpenTPSLLimit,
} from '../exits/useHolding';
export { OneClickAPI as SimpleFuturesAPI } from '../oneClick/OneClickAPI';
export type { OneClickPosition as SimpleFuturesOrder } from '../oneClick/OneClickPosition';
export * as SimpleFuturesUtils from '../oneClick/figures';
export { OneClickTerms as SimpleFutures } from '../terms/oneClick';
