import { useStr } from '@/base/texts/translate';
import { isPositive } from '@/bot/isPositive';
import { Notes } from '@/bot/screens/components/Notes';
import { RangeFields } from '@/bot/screens/components/RangeFields';
import { RealPrices } from '@/bot/screens/components/RealPrices';
import { ChoiceRow } from '@/bot/screens/create/pieces/ChoiceRow';
import { FieldProblem } from '@/bot/screens/create/pieces/FieldProblem';
import { useGridLeverageSheetRef } from '@/bot/screens/create/pieces/useGridLeverageSheetRef';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { isHedging, modeOf, realPrice } from './futuresGridRequest';
import { Suggestions } from './Suggestions';
import type { ShapeDraft, useShape } from './useShape';

interface Props extends Omit<ReturnType<typeof useShape>, 'isWaiting'> {
  draft: ShapeDraft;
  change: (part: Partial<ShapeDraft>) => void;
  /** The traded pair, and the one by which the user knows it. */
  symbol: ExchangeSymbol;
  shown: ExchangeSymbol;
  /** What is wrong with the user's own range. */
  problem?: string;
  /** The range is always the exchange's, for the leverage that the user wants. */
  isPreset?: boolean;
  /** Why its leverage can't be chosen. */
  fixedLeverageText?: string;
}

/** Where a futures grid trades, and with how much leverage: as it is suggested, or as the user wants it. */
export const ShapeFields = (props: Props) => {
  const {
    draft,
    change,
    symbol,
    shown,
    shape,
    options,
    option,
    isLoading,
    hasFailed,
    refetch,
    problem,
    isPreset = false,
    fixedLeverageText,
  } = props;
  const st = useStr();
  const { isOwn, range, leverage } = draft;
  const openLeverage = useGridLeverageSheetRef({
    leverage,
    symbol: symbol.symbol,
    onChange: (chosen) => change({ leverage: chosen }),
  });
  return (
    <>
      {!isPreset && (
        <SliderTopBar
          items={[{ title: st('word_recommended') }, { title: st('grid_create_own') }]}
          index={isOwn ? 1 : 0}
          onSelected={(index) =>
            change(
              index === 1 && !isPositive(range.top)
                ? { isOwn: true, range: shape.range, leverage: shape.leverage }
                : { isOwn: index === 1 },
            )
          }
        />
      )}
      {isOwn ? (
        <>
          <RangeFields
            range={range}
            onChange={(typed) => change({ range: typed })}
            precision={shown.precision}
            coin={shown.quoteDisplay}
          />
          <RealPrices
            mode={modeOf(symbol)}
            prices={[realPrice(range.bottom, symbol), realPrice(range.top, symbol)]}
            shown={shown}
          />
          <FieldProblem text={problem} />
        </>
      ) : (
        <Suggestions
          {...{ options, isLoading, hasFailed }}
          chosen={option}
          hasLeverage={!isPreset && !isHedging(draft)}
          isOnlyWay={isPreset}
          onChoose={(suggestion) => change({ suggestion })}
          onRetry={() => void refetch()}
        />
      )}
      {(isOwn || isPreset) && !isHedging(draft) && (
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
