import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { BotFormProps } from '@/bot/create/BotKind';
import { fractionOf, percentFieldValue } from '@/bot/create/formNumbers';
import { useFeeRate } from '@/bot/grid/feeRate';
import { isPositive } from '@/bot/isPositive';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { useMinInvestment } from '@/bot/orderSize/serverMinInvestment';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { FormRange } from '@/bot/screens/create/components/FormRange';
import { CheckedInvestField } from '@/bot/screens/create/components/InvestField';
import { PercentField } from '@/bot/screens/create/components/PercentField';
import { MissingSuggestionNotice } from '@/bot/screens/create/components/SuggestionPicker';
import { usePriceAtRender } from '@/bot/screens/create/components/usePriceAtRender';
import { useFormDraft } from '@/component/form/FormScope';
import { ParamsList } from '@/component/row/ParamsList';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { GridAdvanced } from './GridAdvanced';
import { draftOf, fieldsKeptForOtherPairs, type InfinityDraft } from './infinityDraft';
import { feeLossProblem, type InfinityGrid, requestOf, spendableAmount, trend } from './infinityGrid';
import { infinityGridBot } from './infinityGridBot';
import { useInfinitySuggestion } from './useInfinitySuggestion';

/**
 * Profit that the app suggests for each purchase and the sale one price level above, as a fraction: 1 % for leveraged tokens, 0.6 %
 * for others. "IGAI" is an infinity grid ("IG") with suggested settings ("AI").
 */
export const GetIGAIProfitPerGrid = ({ isLeverage }: { isLeverage?: boolean }): number =>
  isLeverage ? 0.01 : 0.006;

const suggestedProfitOf = (symbol: BotFormProps['symbol']) => String(GetIGAIProfitPerGrid(symbol));

/**
 * Settings to send. The suggested ones also apply to a custom grid, until the user edits them. `draft.percent` is the profit per
 * grid in percent: "0.6" for a `profit` of "0.006".
 */
const gridOf = (
  draft: InfinityDraft,
  { quote }: BotFormProps['symbol'],
  suggested: { bottom?: string; profit: string },
): InfinityGrid => {
  const { isCustom, percent = percentFieldValue(suggested.profit), openingLimit, ...otherSettings } = draft;
  const grid = {
    ...otherSettings,
    bottom: suggested.bottom ?? '',
    earnCoin: quote,
    openPriceLimit: openingLimit && fractionOf(openingLimit),
  };
  if (!isCustom) return { ...grid, gridType: 'geometric', profitPerGrid: suggested.profit };
  return { ...grid, bottom: draft.bottom ?? grid.bottom, profitPerGrid: percent && fractionOf(percent) };
};

/**
 * Form for an infinity grid: a bot that buys a coin at each price level below the current price, and sells at each one above,
 * without an upper limit. The user takes the suggested settings or enters custom ones.
 */
export default function InfinityGridForm({ symbol, funds, seed, start }: BotFormProps) {
  const st = useStr();
  const num = useNum();
  const [draft, setDraft] = useFormDraft(fieldsKeptForOtherPairs, () => draftOf(seed));
  const change = (changes: Partial<InfinityDraft>) => setDraft((last) => ({ ...last, ...changes }));
  const { bottom: suggestedBottom, isLoading, hasFailed, refetch } = useInfinitySuggestion(symbol);
  const initialPrice = usePriceAtRender(symbol);

  const suggestedProfit = suggestedProfitOf(symbol);
  const grid = gridOf(draft, symbol, { bottom: suggestedBottom, profit: suggestedProfit });
  const { isCustom, percent = percentFieldValue(suggestedProfit) } = draft;
  const isComplete = isPositive(grid.bottom) && isPositive(grid.profitPerGrid);
  const precision = investmentDecimals(symbol);
  const { minInvestment } = useMinInvestment(
    ExchangeOrderType.ig,
    // Without the investment, as each change would cause a new request.
    isComplete ? requestOf({ ...grid, invest: '' }, symbol) : undefined,
    precision,
  );
  const coin = symbol.quoteDisplay;
  const [isSubmitted, setSubmitted] = useState(false);
  const fee = useFeeRate(symbol);
  const lossProblem =
    isCustom && fee && isPositive(percent) ? feeLossProblem(grid, { price: initialPrice, fee }) : undefined;
  const investmentLimits = { min: minInvestment, coin, precision };
  const create = () => {
    setSubmitted(true);
    return start(
      infinityGridBot(grid, {
        symbol,
        funds,
        fee,
        investmentLimits,
        isCustom,
        isBottomSuggested: !isCustom || draft.bottom === undefined,
      }),
    );
  };
  const isSuggestionMissing = !isCustom && !suggestedBottom;
  const isBalanceMissing = draft.useAllCoins && !funds;
  return (
    <FormFrame onPress={create} isWaiting={isSuggestionMissing || isBalanceMissing}>
      <FormRange symbol={symbol} grids={[{ bottom: grid.bottom }]} days={30} isTyped={isCustom} />
      <SliderTopBar
        items={[{ title: st('word_recommended') }, { title: st('grid_create_own') }]}
        index={isCustom ? 1 : 0}
        onSelected={(index) => change({ isCustom: index === 1 })}
      />
      {isCustom && (
        <>
          <PriceInput
            symbol={symbol}
            label={st('bot_card_low')}
            value={grid.bottom}
            onTextChanged={(text) => change({ bottom: text })}
          />
          <PercentField
            label={st('infinity_profit')}
            value={percent}
            onTextChanged={(text) => change({ percent: text })}
            maxValue={100}
            isError={lossProblem !== undefined}
          />
          <FieldProblem text={lossProblem} />
        </>
      )}
      {isSuggestionMissing && !isLoading && (
        <MissingSuggestionNotice
          text={st('grid_create_no_proposal')}
          hasFailed={hasFailed}
          onRetry={() => void refetch()}
        />
      )}
      {!isCustom && (suggestedBottom || isLoading) && (
        <ParamsList
          data={[
            {
              title: st('infinity_profit'),
              value: num(suggestedProfit, { style: 'percent', precision: 2 }),
            },
          ]}
        />
      )}
      <CheckedInvestField
        value={draft.invest}
        onChange={(invest) => change({ invest })}
        {...investmentLimits}
        available={spendableAmount(funds, draft.useAllCoins, initialPrice)}
        isSubmitted={isSubmitted}
      />
      <GridAdvanced
        {...{ draft, change, symbol }}
        chosen={{ trend, bottom: grid.bottom, top: '', earnCoin: grid.earnCoin }}
        // Only for estimates, which aren't possible: the size of each order is only known to the server.
        bot={() => undefined}
        hasDelay={false}
        hasBothCoins
        hasSlippage
      />
    </FormFrame>
  );
}
