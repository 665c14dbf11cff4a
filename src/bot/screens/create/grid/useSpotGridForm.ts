import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import type { BotFormProps } from '@/bot/create/BotKind';
import { countProblem } from '@/bot/grid/count';
import { checkPriceErrorV2 } from '@/bot/grid/priceRangeChecks';
import { maxOrderSize } from '@/bot/grid/spotGrid';
import type { SpotGridSuggestion } from '@/bot/grid/suggestions';
import { isPositive } from '@/bot/isPositive';
import { getMinAmount } from '@/bot/orderSize/limits';
import { investProblem } from '@/bot/screens/create/components/investProblem';
import { useOpenStopLoss } from '@/bot/screens/create/components/stopLossRequest';
import { investmentCoinOf, type SpotGridSettings } from './gridDraft';
import { spotGridBot } from './spotGridBot';
import { useSpotGridEstimates } from './useSpotGridEstimates';
import { type SpotGridOptions, useSpotGridSettings } from './useSpotGridSettings';

export interface SpotGridFormOptions extends SpotGridOptions {
  /** Identifies the suggestion in the request if the user doesn't change it. */
  identifySuggestion?: (suggestion: SpotGridSuggestion) => { copyType: string; copyFrom?: string };
}

/**
 * Identifies the user's choices. If the user taps the button again after a lost response, the same choices must not create a
 * second bot, so values that change by themselves are left out.
 */
const dedupeKeyOf = (
  grid: SpotGridSettings,
  { isRangeEntered, period }: { isRangeEntered: boolean; period?: string },
) => {
  // `start` adds the name of the pair.
  const choices = { ...grid, symbol: undefined, liquidationBar: undefined };
  // Suggested and copied ranges can change before the second tap. The period identifies a suggestion.
  return isRangeEntered ? choices : { ...choices, top: '', bottom: '', count: '', period };
};

/** State of a form for a spot grid: its settings, their errors, and the function that creates the bot. */
export const useSpotGridForm = (
  props: BotFormProps,
  {
    identifySuggestion,
    isRangeCopied = false,
    ...options
  }: SpotGridFormOptions & {
    /** The user copies a bot with its range, and can't change that. */
    isRangeCopied?: boolean;
  },
) => {
  const { kind, symbol, funds, start } = props;
  const st = useStr();
  const settings = useSpotGridSettings(props, options);
  const { draft, suggestion, customRange, grid } = settings;
  const estimates = useSpotGridEstimates(grid, props);
  const { balances, feeRate, minInvestment, requiredBalance, spacing, maxCountForUser } = estimates;
  const [isSubmitted, setSubmitted] = useState(false);

  const { coin, precision, available } = investmentCoinOf(draft, symbol, funds);
  // If both coins are invested, the user enters the size of each order instead of the investment.
  const [min, max] = draft.useAllCoins
    ? [getMinAmount(symbol, grid.bottom)?.toFixed(), maxOrderSize(estimates.form)]
    : [minInvestment, available];
  /** `isFinalCheck`: an empty amount is a problem, too. */
  const amountProblem = ({ isFinalCheck }: { isFinalCheck: boolean }) =>
    investProblem(draft.invest, { min, available: max, coin, precision, isSubmitted: isFinalCheck }) ??
    (draft.useAllCoins ? requiredBalance.error : undefined);
  const rangeProblem = () => {
    const { top, bottom, count, trend } = grid;
    if (isSubmitted && !(isPositive(top) && isPositive(bottom))) return st('grid_error_range');
    // Only neutral grids need the current price.
    const priceProblem = checkPriceErrorV2({ top, bottom, curPrice: '', trend });
    if (priceProblem !== undefined) return priceProblem;
    return isSubmitted || count !== '' ? countProblem(count, spacing, maxCountForUser) : undefined;
  };

  const setStopLoss = useOpenStopLoss();
  const create = () => {
    setSubmitted(true);
    const isRangeEntered = customRange !== undefined && !isRangeCopied;
    return start({
      ...spotGridBot(grid, {
        kind,
        symbol,
        values: { ...balances, maxLines: maxCountForUser, fee: feeRate },
        investmentProblem: () => amountProblem({ isFinalCheck: true }),
        copied: !draft.isCustom && suggestion ? identifySuggestion?.(suggestion) : undefined,
        dedupeKey: dedupeKeyOf(grid, { isRangeEntered, period: suggestion?.period }),
      }),
      setStopLoss,
    });
  };

  const areSuggestionsCurrent = options.suggestionQuery?.isCurrent ?? true;
  const hasRange = draft.isCustom || (suggestion !== undefined && areSuggestionsCurrent);
  const isBalanceMissing = draft.useAllCoins && !funds;
  return {
    settings,
    estimates,
    /** For the field with the amount: the investment, or the size of each order if both coins are invested. */
    amount: { coin, precision, min, max, problem: amountProblem({ isFinalCheck: isSubmitted }) },
    rangeProblem: rangeProblem(),
    /** A suggested range or the balance is loading. */
    isWaiting: !hasRange || isBalanceMissing,
    create,
  };
};
