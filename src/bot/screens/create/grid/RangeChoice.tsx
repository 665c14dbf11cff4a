/*
 * Switches between the suggested grids and the custom fields according to `draft.isCustom`, and
 * writes every choice back through `change` from the shared settings. A tab sets `isCustom`, a
 * suggestion sets `period`, and the fields set `range`. The estimates flow the other way: the
 * profit goes to both views, the start price and maximum count to the custom one. A failed request
 * can be repeated from here, even while older suggestions are displayed.
 */
import { useStr } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { BotFormProps } from '@/bot/create/BotKind';
import { startPriceOf } from '@/bot/grid/gridForm';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { VButton } from '@/component/button/VButton';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { GridSuggestions } from './GridSuggestions';
import { variantOf } from './gridVariants';
import { OwnRange } from './OwnRange';
import type { useSpotGridEstimates } from './useSpotGridEstimates';
import type { SuggestionQuery, useSpotGridSettings } from './useSpotGridSettings';

interface Props extends Pick<BotFormProps, 'kind' | 'symbol'> {
  settings: ReturnType<typeof useSpotGridSettings>;
  estimates: ReturnType<typeof useSpotGridEstimates>;
  /**
   * Left out by forms that have no suggestions to load. Loading and failure then count as false,
   * and no tabs appear.
   */
  suggestionQuery?: SuggestionQuery;
  /** Error text of the range. */
  problem?: string;
}

/** Price range of a new grid: the user selects a suggestion, or enters a custom range. */
export const RangeChoice = (props: Props) => {
  const { kind, symbol, settings, estimates, suggestionQuery, problem } = props;
  const { draft, change, suggestions, suggestion, range } = settings;
  // `maxCountForRange` limits the recommended count: below 2, `RecommendedCount` renders nothing.
  const { profit, form, maxCountForRange } = estimates;
  const st = useStr();
  // All other kinds of grids have either a single preset range, or only a custom one.
  const hasTabs = suggestionQuery !== undefined && variantOf(kind).suggestions === 'pair';
  // `isCustom` alone decides which view is rendered, not `hasTabs`, so a form without tabs depends
  // on the draft's initial value. The range's error is left out while no suggestion is selected,
  // as there is no range yet that it could be about.
  return (
    <>
      {hasTabs && (
        <SliderTopBar
          items={[{ title: st('word_recommended') }, { title: st('grid_create_own') }]}
          index={draft.isCustom ? 1 : 0}
          onSelected={(index) => change({ isCustom: index === 1 })}
        />
      )}
      {draft.isCustom ? (
        <OwnRange
          {...{ symbol, range, suggestions, profit }}
          maxCount={maxCountForRange}
          price={startPriceOf(form)}
          onChange={(next) => change({ range: next })}
          problem={problem}
        />
      ) : (
        <>
          <GridSuggestions
            {...{ suggestions, profit }}
            isLoading={suggestionQuery?.isLoading ?? false}
            hasSimulatedReturns={draft.trend !== GridFuturesTrend.short}
            chosen={suggestion}
            hasFailed={suggestionQuery?.hasFailed ?? false}
            onChoose={(period) => change({ period })}
            onRetry={() => void suggestionQuery?.refetch()}
          />
          {suggestion && <FieldProblem text={problem} />}
        </>
      )}
      {/* The suggestions are from an earlier request, as the latest one has failed. */}
      {suggestion && suggestionQuery?.hasFailed && (
        <>
          <FieldProblem text={st('grid_create_old_proposal')} />
          <VButton text={st('common_try_again')} onPress={() => void suggestionQuery.refetch()} />
        </>
      )}
    </>
  );
};
