import type { BonusInfo, DisplayedAIOption } from '@/bot/futuresGrid/suggestions';
import { useRefetchOutsideRange } from '@/bot/screens/create/components/useRefetchOutsideRange';
import type { CateType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type GridShape, isHedging } from './futuresGridRequest';
import { findSuggestion } from './Suggestions';
import { useSuggestions } from './useSuggestions';

/** Range and direction in a form. */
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
  type: string;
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
const atLeverage = (options: readonly DisplayedAIOption[], leverage: number): DisplayedAIOption[] =>
  options
    .filter((option) => option.leverage >= leverage)
    .map((option) =>
      option.leverage === leverage ? option : { ...option, leverage, annualized: undefined },
    );

export const emptyRange: GridShape['range'] = { bottom: '', top: '', row: '' };

/** Returns the custom range, or the suggestion for the current settings. */
export const useShape = (draft: ShapeDraft, { fixedLeverage, ...queryOptions }: ShapeOptions) => {
  const { symbol } = queryOptions;
  // `tab` is the direction that the user has selected.
  const { tab, range, gridType, leverage, isCustom, suggestion } = draft;
  const {
    options: suggestions,
    isLoading,
    hasFailed,
    refetch,
  } = useSuggestions({ ...queryOptions, tab, leverage });
  const options = fixedLeverage === undefined ? suggestions : atLeverage(suggestions, fixedLeverage);
  const editedRange = isCustom ? range : undefined;
  // The suggestion that the range follows.
  const followed = editedRange ? undefined : findSuggestion(options, suggestion);
  const option = isCustom ? undefined : followed;
  // `low` and `high` are prices of the traded pair, `low_for_ui` and `high_for_ui` the displayed ones.
  useRefetchOutsideRange(
    symbol,
    followed && { bottom: String(followed.low), top: String(followed.high) },
    refetch,
  );
  const suggestedRange = followed
    ? { bottom: followed.low_for_ui, top: followed.high_for_ui, row: String(followed.grid_count) }
    : emptyRange;
  const shape: GridShape = { tab, range: editedRange ?? suggestedRange, gridType, leverage };
  return {
    /** All suggestions. */
    options,
    /** The selected one. Undefined with a custom range. */
    option,
    isLoading,
    hasFailed,
    refetch,
    /** There are suggestions, but none for the fixed leverage. Requesting them again wouldn't help. */
    isUnsuitable: !hasFailed && suggestions.length > 0 && !options.length,
    /** The suggestion is loading or missing. */
    isWaiting: !isCustom && !option,
    shape: {
      ...shape,
      // Suggestions omit the spacing of their levels.
      ...(option && { gridType: 'arithmetic', leverage: option.leverage }),
      // Hedged grids have no leverage.
      ...(isHedging(shape) && { leverage: 1 }),
    },
  };
};
