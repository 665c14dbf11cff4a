/*
 * Re-exports one-click code from `exits`, `oneClick` and `terms` under other names, and adds one
 * function that runs `problemOf` on a pair of exits.
 */
import { type Exits, type Holding, problemOf } from './exits/exit';

// The exits of one-click positions, by the names that other areas know.
export { problemOf as getTPOrSLState } from './exits/exit';
/**
 * Reads the pair by position, tp before sl: swapped exits would report their problems under the
 * wrong keys. Each exit is checked separately against the same `holding`.
 */
export const useTPSLState = ([tp, sl]: Exits, holding: Holding) => ({
  tp: problemOf(tp, holding),
  sl: problemOf(sl, holding),
});
export { setOneClick as editOrderTPSL } from './exits/setOneClick';
export {
  useOneClickHolding as useActiveTPSLLimit,
  useOpeningHolding as useOpenTPSLLimit,
} from './exits/useHolding';

export { OneClickAPI as SimpleFuturesAPI } from './oneClick/OneClickAPI';
export type { OneClickPosition as SimpleFuturesOrder } from './oneClick/OneClickPosition';
export * as SimpleFuturesUtils from './oneClick/figures';
export { OneClickTerms as SimpleFutures } from './terms/oneClick';
