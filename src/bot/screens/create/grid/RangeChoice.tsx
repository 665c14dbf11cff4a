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
  suggestionQuery?: SuggestionQuery;
  /** The range is that of a copied bot, and can't be changed. */
  isFixed: boolean;
  /** Returns an error text for the range. */
  getProblem: () => string | undefined;
}

/** Price range of a new grid: the user selects a suggestion, or enters a custom range. */
export const RangeChoice = (props: Props) => {
  const { kind, symbol, settings, estimates, suggestionQuery, isFixed, getProblem } = props;
  const { draft, change, suggestions, suggestion, range } = settings;
  const { profit, form, maxCountForRange } = estimates;
  const st = useStr();
  return (
    <>
      {suggestionQuery && variantOf(kind).suggestions === 'pair' && (
        <SliderTopBar
          // Kinds with a single preset range ('moon') offer no custom one.
          items={[{ title: st('word_recommended') }, { title: st('grid_create_own') }]}
          index={draft.isCustom ? 1 : 0}
          onSelected={(index) => change({ isCustom: index === 1 })}
        />
      )}
      {!isFixed && draft.isCustom && (
        <OwnRange
          {...{ symbol, range, suggestions, profit }}
          maxCount={maxCountForRange}
          price={startPriceOf(form)}
          onChange={(next) => change({ range: next })}
          problem={getProblem()}
        />
      )}
      {!isFixed && !draft.isCustom && (
        <GridSuggestions
          {...{ suggestions, profit }}
          isLoading={suggestionQuery?.isLoading ?? false}
          isShort={draft.trend === GridFuturesTrend.short}
          chosen={suggestion}
          hasFailed={suggestionQuery?.hasFailed ?? false}
          onChoose={(period) => change({ period })}
          onRetry={() => void suggestionQuery?.refetch()}
        />
      )}
      {(isFixed || (!draft.isCustom && suggestion)) && <FieldProblem text={getProblem()} />}
      {suggestion && suggestionQuery?.hasFailed && (
        <>
          <FieldProblem text={st('grid_create_old_proposal')} />
          <VButton text={st('common_try_again')} onPress={() => void suggestionQuery.refetch()} />
        </>
      )}
    </>
  );
};
