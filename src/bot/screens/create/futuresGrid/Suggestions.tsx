import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import type { DisplayedAIOption } from '@/bot/futuresGrid/suggestions';
import { GridV4FuturesCreatedOrderTrendTab } from '@/bot/futuresGrid/terms';
import { SuggestionPicker } from '@/bot/screens/create/components/SuggestionPicker';
import { TagView } from '@/component/text/TagView';
import { SafeDecimal } from '@/network/number/SafeDecimal';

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

/**
 * Name of a suggestion's risk, such as "Balanced", or "Balanced 5x" if another suggestion has the same risk.
 *
 * Without `textOf`, the name consists of text ids, which don't depend on the language. Forms use it to recognize that the user
 * repeats a request: the other suggested settings can have changed since.
 */
export const riskNameOf = (
  suggestion: DisplayedAIOption,
  suggestions: readonly DisplayedAIOption[],
  textOf: (name: PlainMessageId) => string = (name) => name,
): string => {
  const risk = riskTypeOf(suggestion);
  const name = riskTexts[risk];
  const leverage = `${suggestion.leverage}x`;
  if (!name) return leverage;
  const isUnique = suggestions.filter((other) => riskTypeOf(other) === risk).length < 2;
  return isUnique ? textOf(name) : `${textOf(name)} ${leverage}`;
};

/** Identifies the suggestion that the user has selected, such as "balanced 5". */
const keyOfSuggestion = (suggestion: DisplayedAIOption): string =>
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

interface Props {
  suggestions: readonly DisplayedAIOption[];
  chosen?: DisplayedAIOption;
  isLoading: boolean;
  hasFailed: boolean;
  /** Shows the leverage, which is part of the suggestion. */
  hasLeverage: boolean;
  onChoose: (key: string) => void;
  onRetry?: () => void;
}

/** Futures grids that the server suggests for a pair, sorted by risk. The user selects one and sees its expected return. */
export const Suggestions = (props: Props) => {
  const { suggestions, chosen, hasLeverage, onChoose, ...state } = props;
  const st = useStr();
  const num = useNum();
  const isFullyHedged = isFullHedge(chosen);
  const annualReturn = chosen?.annualized;
  const rows = [
    ...(isFullyHedged
      ? []
      : [{ title: st('bot_grid_confirm_count'), value: chosen && String(chosen.grid_count) }]),
    ...(hasLeverage ? [{ title: st('bot_leverage_title'), value: chosen && `${chosen.leverage}x` }] : []),
    {
      title: st('grid_create_annualized'),
      value: annualReturn ? num(annualReturn, { style: 'percent', precision: 2 }) : undefined,
      explanation: st('grid_create_annualized_text'),
    },
    {
      title: st('futures_grid_tested'),
      value: chosen?.period ? st('grid_create_period', { days: String(chosen.period) }) : undefined,
    },
    ...(isFullyHedged
      ? []
      : [
          {
            title: st('futures_grid_daily_trades'),
            value: num(chosen?.daily_paired_count, { precision: 0 }),
          },
        ]),
  ];
  const nameOf = (suggestion: DisplayedAIOption) => riskNameOf(suggestion, suggestions, st);
  return (
    <>
      <SuggestionPicker
        {...{ suggestions, chosen, nameOf, rows, ...state }}
        emptyState={st('grid_create_no_proposal')}
        onChoose={(suggestion) => onChoose(keyOfSuggestion(suggestion))}
      />
      {chosen?.risk_type === 'moon' && (
        <TagView style={{ alignSelf: 'flex-start' }}>
          {Number(chosen.share_ratio) > 0
            ? st('bot.futures.grid.moon.create.desc', {
                percent: num(new SafeDecimal(chosen.share_ratio ?? 0).times(100)),
              })
            : st('bot.ai.create.zero.fee.text')}
        </TagView>
      )}
    </>
  );
};
