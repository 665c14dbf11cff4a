import type { BotFormProps } from '@/bot/create/BotKind';
import type { SpotGridSuggestion } from '@/bot/grid/suggestions';
import { useRefetchOutsideRange } from '@/bot/screens/create/components/useRefetchOutsideRange';
import { useFormDraft } from '@/component/form/FormScope';
import type { Numeric } from '@/network/number/SafeDecimal';
import { choices, draftOf, type GridDraft, gridSettingsOf } from './gridDraft';

export interface SuggestionQuery {
  suggestions: readonly SpotGridSuggestion[];
  isLoading: boolean;
  /** False for cached suggestions that are still being refreshed. */
  isCurrent: boolean;
  /** The refresh failed. */
  hasFailed?: boolean;
  refetch: () => unknown;
}

/** Only for grids that trade with borrowed funds. These can be long or short, and can be liquidated. */
interface LoanTerms {
  /** A loan grid trades with the loan only, a leverage grid also with the user's own money. */
  isLoanGrid: boolean;
  /** Available leverages. */
  leverages: readonly number[];
  /** Maximum ratio of the debt to the grid's value. */
  liquidationBar?: Numeric;
}

export interface SpotGridOptions {
  /** Suggested ranges. Without them, the range is that of a copied bot, or the user enters it. */
  suggestionQuery?: SuggestionQuery;
  loanTerms?: LoanTerms;
}

/** The leverage of a copied bot or of another pair may not be available: returns the next lower one, or else the lowest. */
const availableLeverage = (leverages: readonly number[], wanted = 0): number | undefined =>
  leverages.findLast((leverage) => leverage <= wanted) ?? leverages[0];

/** Sorted from high to low risk. Defaults to the medium one. */
const findSuggestion = (suggestions: readonly SpotGridSuggestion[], selectedPeriod?: string) =>
  suggestions.find(({ period }) => period === selectedPeriod) ??
  suggestions[Math.floor(suggestions.length / 2)];

/** Values of the form for spot grids, and the settings of the grid that follow from them and from the suggestions. */
export const useSpotGridSettings = (props: BotFormProps, { suggestionQuery, loanTerms }: SpotGridOptions) => {
  const [entered, setDraft] = useFormDraft(choices, () => draftOf(props));
  const draft = {
    ...entered,
    leverage: loanTerms && availableLeverage(loanTerms.leverages, entered.leverage),
  };
  const change = (changes: Partial<GridDraft>) => setDraft((last) => ({ ...last, ...changes }));
  const suggestions = suggestionQuery?.suggestions ?? [];
  const suggestion = findSuggestion(suggestions, draft.period);
  const suggestedRange = suggestion
    ? { bottom: suggestion.bottom, top: suggestion.top, row: suggestion.count }
    : { bottom: '', top: '', row: '' };
  const customRange = draft.isCustom ? draft.range : undefined;
  const range = customRange ?? suggestedRange;
  useRefetchOutsideRange(props.symbol, customRange ? undefined : suggestion, suggestionQuery?.refetch);
  return {
    /** Values as entered. In `draft`, an unavailable leverage is replaced. */
    entered,
    draft,
    change,
    suggestions,
    /** The selected suggestion, or the default one. */
    suggestion,
    /** Undefined while the suggested range applies. */
    customRange,
    /** The range that applies, whether custom or suggested. */
    range,
    grid: { ...gridSettingsOf(draft, range, props), liquidationBar: loanTerms?.liquidationBar },
  };
};
