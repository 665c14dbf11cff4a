import type { BonusInfo, DisplayedAIOption } from '@/bot/futuresGrid/suggestions';
import { useRefetchOutsideRange } from '@/bot/screens/create/components/useRefetchOutsideRange';
import type { CateType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type GridShape, isHedging } from './futuresGridRequest';
import { findSuggestion } from './suggestionNames';
import { useSuggestions } from './useSuggestions';

// The "shape" of a futures grid is its direction, price range, spacing and leverage. In the form, the user either selects a
// suggestion of the exchange, or enters a custom shape.

/** The shape as it is entered in the form. */
export interface ShapeDraft extends Omit<GridShape, 'range'> {
  /** Uses a custom range and leverage instead of suggested ones. */
  isCustom: boolean;
  /** The custom range. It follows the suggested one until the user edits it. */
  range?: GridShape['range'];
  /** Key of the selected suggestion. Undefined selects the default one. */
  suggestion?: string;
}

interface ShapeOptions {
  /** Bot type in requests, such as "future_grid_v4". */
  botType: string;
  symbol: ExchangeSymbol;
  cateType?: CateType;
  /** Includes suggestions with a moving range. */
  hasMoon?: boolean;
  /** Bonus that pays for the grid, if any. */
  bonusInfo?: BonusInfo;
  /** Leverage that can't be changed. */
  fixedLeverage?: number;
}

/**
 * Sets the same leverage for all suggestions. Removes those designed for a lower one, as they could now be liquidated, and the
 * simulated return of the others, which no longer applies.
 */
const atLeverage = (suggestions: readonly DisplayedAIOption[], leverage: number): DisplayedAIOption[] =>
  suggestions
    .filter((suggestion) => suggestion.leverage >= leverage)
    .map((suggestion) =>
      suggestion.leverage === leverage ? suggestion : { ...suggestion, leverage, annualized: undefined },
    );

export const emptyRange: GridShape['range'] = { bottom: '', top: '', row: '' };

/** Range and leverage that apply, either custom or suggested, together with the suggestions and their state. */
export const useShape = (draft: ShapeDraft, { fixedLeverage, ...queryOptions }: ShapeOptions) => {
  // `tab` is the direction that the user has selected.
  const { tab, gridType, leverage, isCustom } = draft;
  const {
    suggestions: allSuggestions,
    isLoading,
    hasFailed,
    refetch,
  } = useSuggestions({ ...queryOptions, direction: tab, leverage });
  const suggestions =
    fixedLeverage === undefined ? allSuggestions : atLeverage(allSuggestions, fixedLeverage);

  const editedRange = isCustom ? draft.range : undefined;
  // The suggestion whose range applies: the selected one. Also for a custom shape, until the user edits the range.
  const rangeSuggestion = editedRange ? undefined : findSuggestion(suggestions, draft.suggestion);
  const suggestedRange = rangeSuggestion
    ? {
        bottom: rangeSuggestion.low_for_ui,
        top: rangeSuggestion.high_for_ui,
        row: String(rangeSuggestion.grid_count),
      }
    : emptyRange;
  useRefetchOutsideRange(
    queryOptions.symbol,
    // `low` and `high` are prices of the traded pair, `low_for_ui` and `high_for_ui` the displayed ones.
    rangeSuggestion && { bottom: String(rangeSuggestion.low), top: String(rangeSuggestion.high) },
    refetch,
  );

  // The suggestion that applies as a whole. A custom shape only uses the range of one, not its leverage and spacing.
  const suggestion = isCustom ? undefined : rangeSuggestion;
  const shape: GridShape = { tab, range: editedRange ?? suggestedRange, gridType, leverage };
  return {
    suggestions,
    /** The selected one. Undefined with a custom range. */
    suggestion,
    isLoading,
    hasFailed,
    refetch,
    /** There are suggestions, but none for the fixed leverage. Requesting them again wouldn't help. */
    isUnsuitable: !hasFailed && allSuggestions.length > 0 && !suggestions.length,
    /** The suggestion is loading or missing. */
    isWaiting: !isCustom && !suggestion,
    shape: {
      ...shape,
      // Suggestions omit the spacing of their levels.
      ...(suggestion && { gridType: 'arithmetic', leverage: suggestion.leverage }),
      // Hedged grids have no leverage.
      ...(isHedging(shape) && { leverage: 1 }),
    },
  };
};
