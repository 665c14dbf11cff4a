import { type Exits } from '@/futures/exits/exit';
import { exitProblemOf } from '@/futures/exits/exitProblems';
import { useOneClickPositionToExit } from '@/futures/exits/oneClickPositionToExit';
import * as figures from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import * as profits from '@/futures/oneClick/profits';

// Exports one-click functions under their public names. Pages of this app import the original files.

/** Validation errors of both exits of an open position at current prices. */
export const useTPSLState = ([tp, sl]: Exits, order: OneClickOrder) => {
  const positionToExit = useOneClickPositionToExit(order);
  return { tp: exitProblemOf(tp, positionToExit), sl: exitProblemOf(sl, positionToExit) };
};

export const SimpleFuturesUtils = { ...figures, ...profits };

export { exitProblemOf as getTPOrSLState } from '@/futures/exits/exitProblems';
export { setOneClickExits as editOrderTPSL } from '@/futures/exits/setOneClickExits';
export { useOneClickPositionToExit as useActiveTPSLLimit } from '@/futures/exits/oneClickPositionToExit';
export { useOpeningPositionToExit as useOpenTPSLLimit } from '@/futures/exits/openingPositionToExit';
export { OneClickAPI as SimpleFuturesAPI } from '@/futures/oneClick/OneClickAPI';
export { OneClickTerms as SimpleFutures } from '@/futures/terms/oneClick';
