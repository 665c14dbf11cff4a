import { useStr } from '@/base/texts/translate';
import { Notes } from '@/bot/screens/components/Notes';
import { RangeFields } from '@/bot/screens/components/RangeFields';
import { TradedPrices } from '@/bot/screens/components/TradedPrices';
import { ChoiceRow } from '@/bot/screens/create/components/ChoiceRow';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { useGridLeverageSheetRef as useLeverageSheet } from '@/bot/screens/create/components/useGridLeverageSheetRef';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { isHedging, modeOf, realPrice } from './futuresGridRequest';
import { Suggestions } from './Suggestions';
import type { ShapeDraft, useShape } from './useShape';

/**
 * `draft` is the user's choice: a suggestion, or a custom range and leverage. `shape`, a result of `useShape`, contains the range
 * and leverage that follow from it, which this view displays and the new grid gets. Until the user edits the custom range,
 * `draft.range` is undefined, and `shape.range` the suggested one.
 */
interface Props extends Omit<ReturnType<typeof useShape>, 'isWaiting'> {
  draft: ShapeDraft;
  change: (part: Partial<ShapeDraft>) => void;
  /** The traded pair, and the displayed one. */
  symbol: ExchangeSymbol;
  displayedPair: ExchangeSymbol;
  /** Error text of the custom range. */
  problem?: string;
  /**
   * For moon grids, which have a very wide range: the user selects a leverage, and the server suggests the range for it. Custom
   * ranges aren't offered. Suggestions for other grids include the leverage.
   */
  isPreset?: boolean;
  /** Explains why the leverage can't be changed. */
  fixedLeverageText?: string;
}

/** Fields for the "shape" of a futures grid: its price range and leverage, either suggested or custom. */
export const ShapeFields = (props: Props) => {
  const {
    draft,
    change,
    symbol,
    displayedPair,
    shape,
    suggestions,
    suggestion,
    isLoading,
    hasFailed,
    refetch,
    isUnsuitable,
    problem,
    isPreset = false,
    fixedLeverageText,
  } = props;
  const st = useStr();
  const { isCustom } = draft;
  const { range, leverage } = shape;
  // A hedging grid has no leverage: its short position only matches the coins that the user holds.
  const hasLeverage = !isHedging(shape);
  const isLeverageInSuggestion = !isCustom && !isPreset;
  const openLeverage = useLeverageSheet({
    leverage,
    symbol: symbol.symbol,
    onChange: (newLeverage) => change({ leverage: newLeverage }),
  });
  const selectTab = (tab: { isCustom: boolean }) => {
    // Together with the suggested range, its leverage becomes the initial custom one.
    const startsWithSuggestion = tab.isCustom && !draft.range;
    change(startsWithSuggestion ? { ...tab, leverage } : tab);
  };
  return (
    <>
      {!isPreset && (
        <SliderTopBar
          items={[{ title: st('word_recommended') }, { title: st('grid_create_own') }]}
          index={isCustom ? 1 : 0}
          onSelected={(index) => selectTab({ isCustom: index === 1 })}
        />
      )}
      {isCustom ? (
        <>
          <RangeFields
            range={range}
            onChange={(newRange) => change({ range: newRange })}
            precision={displayedPair.precision}
            coin={displayedPair.quoteDisplay}
          />
          <TradedPrices
            mode={modeOf(symbol)}
            prices={[realPrice(range.bottom, symbol), realPrice(range.top, symbol)]}
            displayedPair={displayedPair}
          />
          <FieldProblem text={problem} />
        </>
      ) : (
        <Suggestions
          {...{ suggestions, isLoading, hasFailed }}
          chosen={suggestion}
          hasLeverage={hasLeverage && isLeverageInSuggestion}
          onChoose={(key) => change({ suggestion: key })}
          // `isUnsuitable`: there are suggestions, but none for the fixed leverage. Loading them again wouldn't help.
          onRetry={isUnsuitable ? undefined : () => void refetch()}
        />
      )}
      {hasLeverage && !isLeverageInSuggestion && (
        <ChoiceRow
          title={st('bot_leverage_title')}
          value={`${leverage}x`}
          disabled={fixedLeverageText !== undefined}
          onPress={openLeverage}
        />
      )}
      {fixedLeverageText !== undefined && <Notes notes={[{ text: fixedLeverageText }]} />}
    </>
  );
};
