import type { BonusInfo, ShownAIOption } from '@/bot/futuresGrid/suggestions';
import { useAskAnew } from '@/bot/screens/create/pieces/useAskAnew';
import type { CateType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type GridShape, isHedging } from './futuresGridRequest';
import { suggested } from './Suggestions';
import { useSuggestions } from './useSuggestions';

/** Where a grid trades, as it stands in the fields. */
export interface ShapeDraft extends GridShape {
  /** A range of the user's own, instead of a suggested one. */
  isOwn: boolean;
  /** The chosen suggestion; the usual one without. */
  suggestion?: string;
}

interface About {
  /** What the server calls the kind. */
  type: string;
  symbol: ExchangeSymbol;
  cateType?: CateType;
  hasMoon?: boolean;
  /** What pays for the grid, where that is a bonus. */
  bonusInfo?: BonusInfo;
  /** It can have no other one. */
  fixedLeverage?: number;
}

/** What is suggested for less leverage could be lost with more, and what another one would have earned says nothing. */
const atLeverage = (options: readonly ShownAIOption[], leverage: number): ShownAIOption[] =>
  options
    .filter((option) => option.leverage >= leverage)
    .map((option) =>
      option.leverage === leverage ? option : { ...option, leverage, annualized: undefined },
    );

const none = { range: { bottom: '', top: '', row: '' } };

/** The shape that holds: the user's own one, or what the exchange suggests for exactly this question. */
export const useShape = (draft: ShapeDraft, { fixedLeverage, ...about }: About) => {
  const { symbol } = about;
  const { tab, range, gridType, leverage, isOwn, suggestion } = draft;
  const { options: suggestions, isLoading, hasFailed, refetch } = useSuggestions({ ...about, tab, leverage });
  const options = fixedLeverage === undefined ? suggestions : atLeverage(suggestions, fixedLeverage);
  const option = isOwn ? undefined : suggested(options, suggestion);
  // As the pair is traded, like its price.
  useAskAnew(symbol, option && { bottom: String(option.low), top: String(option.high) }, refetch);
  const proposed = option && {
    gridType: 'arithmetic',
    range: { bottom: option.low_for_ui, top: option.high_for_ui, row: String(option.grid_count) },
    leverage: option.leverage,
  };
  const own: GridShape = { tab, range, gridType, leverage };
  return {
    options,
    option,
    isLoading,
    hasFailed,
    refetch,
    /** There is nothing yet that could be sent. */
    isWaiting: !isOwn && !option,
    shape: { ...own, ...(!isOwn && (proposed ?? none)), ...(isHedging(own) && { leverage: 1 }) },
  };
};
