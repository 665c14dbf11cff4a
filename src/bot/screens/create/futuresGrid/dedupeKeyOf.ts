import { dedupeKeyOfSuggestion } from './suggestionNames';
import type { useFuturesGridSettings } from './useFuturesGridSettings';

/**
 * If the user creates the same grid again after a lost response, this key identifies it as a retry, so that no second grid is
 * created. It contains what the user has chosen, except for the stops, which the form forgets after a lost response.
 */
export const dedupeKeyOf = ({
  grid,
  draft,
  isMoving,
  isMoonForm,
  shapeState,
}: ReturnType<typeof useFuturesGridSettings>) => {
  const { tab, invest, extraMargin, trigger, slippage, cateType, range, gridType, leverage } = grid;
  const choices = { tab, invest, extraMargin, trigger, slippage, cateType, moving: isMoving };
  if (draft.isCustom) return { ...choices, range, gridType, leverage };
  // The values of a suggestion can have changed when the user tries again, so only its risk counts.
  const { suggestion, suggestions } = shapeState;
  const risk = suggestion && dedupeKeyOfSuggestion(suggestion, suggestions);
  // In the form for moon grids, the user selects the leverage.
  return isMoonForm ? { ...choices, risk, leverage } : { ...choices, risk };
};
