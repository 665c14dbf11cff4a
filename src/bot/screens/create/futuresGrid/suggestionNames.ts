import type { PlainMessageId } from '@/base/texts/translate';
import type { DisplayedAIOption } from '@/bot/futuresGrid/suggestions';
import { GridV4FuturesCreatedOrderTrendTab } from '@/bot/futuresGrid/terms';

// The server suggests several futures grids for a pair. In the form, each is named after its risk, such as "Balanced".

const { fully_hedging } = GridV4FuturesCreatedOrderTrendTab;

const riskTexts: Partial<Record<string, PlainMessageId>> = {
  [fully_hedging]: 'futures_grid_full',
  prudent: 'futures_grid_prudent',
  balanced: 'futures_grid_balanced',
  aggressive: 'futures_grid_aggressive',
  // A grid whose range moves with the price.
  moon: 'futures_grid_moon',
};

/** Returns true if the short position covers all coins, so that the grid never trades. */
export const isFullHedge = (suggestion?: DisplayedAIOption): boolean =>
  suggestion?.hedge_mode === fully_hedging;

const riskTypeOf = (suggestion: DisplayedAIOption): string =>
  isFullHedge(suggestion) ? fully_hedging : (suggestion.risk_type ?? '');

/** Displayed name of a suggestion: its risk, such as "Balanced", or "Balanced 5x" if another suggestion has the same risk. */
export const riskNameOf = (
  suggestion: DisplayedAIOption,
  suggestions: readonly DisplayedAIOption[],
  textOf: (id: PlainMessageId) => string,
): string => {
  const risk = riskTypeOf(suggestion);
  const textId = riskTexts[risk];
  const leverage = `${suggestion.leverage}x`;
  if (!textId) return leverage;
  const isUnique = suggestions.filter((other) => riskTypeOf(other) === risk).length < 2;
  return isUnique ? textOf(textId) : `${textOf(textId)} ${leverage}`;
};

/**
 * Identifies the suggestion of a grid that may be created already: if the response was lost and the user tries again, the app must
 * recognize the same choice. The server may suggest another leverage by then, so the leverage only counts if two suggestions have
 * the same risk. For the selection in the form, use `keyOfSuggestion`.
 */
export const dedupeKeyOfSuggestion = (
  suggestion: DisplayedAIOption,
  suggestions: readonly DisplayedAIOption[],
): string =>
  // Text ids don't depend on the language.
  riskNameOf(suggestion, suggestions, (id) => id);

/** Identifies the suggestion that is selected in the form, such as "balanced 5". */
export const keyOfSuggestion = (suggestion: DisplayedAIOption): string =>
  isFullHedge(suggestion) ? fully_hedging : `${suggestion.risk_type} ${suggestion.leverage}`;

/** Finds a suggestion by `keyOfSuggestion`. Defaults to the medium risk, excluding moon grids and full hedges. */
export const findSuggestion = (
  suggestions: readonly DisplayedAIOption[],
  key?: string,
): DisplayedAIOption | undefined => {
  const regularSuggestions = suggestions.filter(
    (suggestion) => suggestion.risk_type !== 'moon' && !isFullHedge(suggestion),
  );
  const [risk] = key?.split(' ') ?? [];
  return (
    suggestions.find((suggestion) => keyOfSuggestion(suggestion) === key) ??
    // For another pair, the same risk can have another leverage.
    suggestions.find((suggestion) => riskTypeOf(suggestion) === risk) ??
    regularSuggestions[Math.floor(regularSuggestions.length / 2)] ??
    suggestions[0]
  );
};
