import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { BotFormProps } from '@/bot/create/BotKind';
import { checkChangeSlippageControl } from '@/bot/create/checks/offerLimit';
import { fractionOf, percentFieldValue } from '@/bot/create/formNumbers';
import { useFeeRate } from '@/bot/grid/feeRate';
import { checkTakeProfitAndStopLostForRunningOrder } from '@/bot/grid/stopPriceChecks';
import { invalidFormError } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { moneyDecimals } from '@/bot/orderSize/limits';
import { useMinInvestment } from '@/bot/orderSize/serverMinInvestment';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { FormRange } from '@/bot/screens/create/components/FormRange';
import { CheckedInvestField } from '@/bot/screens/create/components/InvestField';
import { checkInvest } from '@/bot/screens/create/components/investProblem';
import { PercentField } from '@/bot/screens/create/components/PercentField';
import { MissingSuggestionNotice } from '@/bot/screens/create/components/SuggestionPicker';
import { usePriceAtRender } from '@/bot/screens/create/components/usePriceAtRender';
import { useFormDraft } from '@/component/form/FormScope';
import { ParamsList } from '@/component/row/ParamsList';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { latestPrice } from '@/market/ticker/latestPrice';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { GridAdvanced } from './GridAdvanced';
import { gridRows, noStopNote, rangeNote } from './gridSummary';
import { choices, draftOf, type InfinityDraft } from './infinityDraft';
import {
  feeLossProblem,
  type InfinityGrid,
  requestOf,
  spendableAmount,
  splitBetweenCoins,
  trend,
} from './infinityGrid';
import { useInfinitySuggestion } from './useInfinitySuggestion';

/**
 * Profit that the app suggests for each purchase and the sale one price level above, as a fraction: 1 % for leveraged tokens, 0.6 %
 * for others. "IGAI" is an infinity grid ("IG") with suggested settings ("AI").
 */
export const GetIGAIProfitPerGrid = ({ isLeverage }: { isLeverage?: boolean }): number =>
  isLeverage ? 0.01 : 0.006;

const suggestedProfitOf = (symbol: BotFormProps['symbol']) => String(GetIGAIProfitPerGrid(symbol));

/**
 * Form for an infinity grid: a bot that buys a coin at each price level below the current price, and sells at each one above,
 * without an upper limit. The user takes the suggested settings or enters custom ones.
 */
export default function InfinityGridForm({ symbol, funds, seed, start }: BotFormProps) {
  const st = useStr();
  const num = useNum();
  const [draft, setDraft] = useFormDraft(choices, () => draftOf(seed));
  const change = (changes: Partial<InfinityDraft>) => setDraft((last) => ({ ...last, ...changes }));
  const { bottom: suggestedBottom, isLoading, hasFailed, refetch } = useInfinitySuggestion(symbol);
  const initialPrice = usePriceAtRender(symbol);

  const suggestedProfit = suggestedProfitOf(symbol);
  // Custom settings are undefined until the user edits them. Until then, the suggested ones apply.
  const { isCustom, percent = percentFieldValue(suggestedProfit), openingLimit, ...gridSettings } = draft;
  const customBottom = isCustom ? draft.bottom : undefined;
  const grid: InfinityGrid = {
    ...gridSettings,
    bottom: customBottom ?? suggestedBottom ?? '',
    ...(!isCustom && { gridType: 'geometric' }),
    profitPerGrid: isCustom ? percent && fractionOf(percent) : suggestedProfit,
    earnCoin: symbol.quote,
    openPriceLimit: openingLimit && fractionOf(openingLimit),
  };
  const isComplete = isPositive(grid.bottom) && isPositive(grid.profitPerGrid);
  const precision = moneyDecimals(symbol);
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
    // Checks the form, lets the user confirm it, and creates the bot. The functions below receive `typed` and the result of `now`,
    // combined into one object.
    return start({
      // After a lost response, a tap with the same `typed` is a retry. It therefore omits the suggested lowest price, which changes
      // over time.
      typed: customBottom === undefined ? { ...grid, bottom: '' } : grid,
      // Called before each check. Only the price is read anew: the other values stay those of the tap.
      now: () => ({ bottom: grid.bottom, price: latestPrice(symbol), funds, fee }),
      // Before the confirmation: offers a price limit for a large investment.
      completeForm: checkChangeSlippageControl,
      // Validates the form and returns the request.
      build: (selection) => {
        if (!isPositive(selection.bottom)) throw invalidFormError(st('grid_create_no_bottom'));
        if (!isPositive(selection.profitPerGrid)) throw invalidFormError(st('grid_create_no_profit'));
        if (!isPositive(selection.price)) throw invalidFormError(st('grid_error_no_price'));
        // Both arguments, the grid and the current price with the fee, are in `selection`.
        const feeProblem = feeLossProblem(selection, selection);
        if (feeProblem) throw invalidFormError(feeProblem);
        const { invest, trigger, takeProfit, stopLoss, useAllCoins, price } = selection;
        checkInvest(invest, {
          ...investmentLimits,
          available: spendableAmount(selection.funds, useAllCoins, price),
        });
        // The price may have passed a stop since it was set, which would end the bot immediately.
        const stopProblem = checkTakeProfitAndStopLostForRunningOrder({
          trend,
          currentPrice: isPositive(trigger) ? trigger : price,
          isTriggerPrice: isPositive(trigger),
          takeProfit: takeProfit.level,
          stopLoss: stopLoss.level,
        });
        if (stopProblem) throw invalidFormError(stopProblem);
        const investment =
          useAllCoins && selection.funds
            ? splitBetweenCoins(invest, selection.funds, { price, symbol })
            : undefined;
        return {
          gridProParam: requestOf(selection, symbol, investment),
          // Marks settings that the app has suggested.
          ...(!isCustom && { copyType: 'ai' }),
        };
      },
      // Contents of the confirmation.
      summary: (request, { price, trigger }) => ({
        startsAt: isPositive(trigger) ? trigger : price,
        rows: gridRows(request, symbol),
        notes: [
          ...rangeNote({ ...grid, top: '', triggerPrice: trigger, currentPrice: price ?? '' }),
          ...noStopNote(request),
        ],
      }),
    });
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
        // Its orders differ in size at each level, which only the server knows.
        bot={() => undefined}
        hasDelay={false}
        hasBothCoins
        hasSlippage
      />
    </FormFrame>
  );
}
