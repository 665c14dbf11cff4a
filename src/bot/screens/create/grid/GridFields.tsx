import { type ReactNode, useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { BotFormProps } from '@/bot/create/BotKind';
import { formTermsOf } from '@/bot/create/formTerms';
import { unstartedSpotGrid } from '@/bot/create/unstartedGrid';
import { liquidationPriceText } from '@/bot/futuresGrid/liquidationPrice';
import { countProblem } from '@/bot/grid/count';
import { isOnChain } from '@/bot/grid/isOnChain';
import { checkPriceErrorV2 } from '@/bot/grid/priceRangeChecks';
import { maxOrderSize } from '@/bot/grid/spotGrid';
import type { SpotGridSuggestion } from '@/bot/grid/suggestions';
import { isPositive } from '@/bot/isPositive';
import { getMinAmount } from '@/bot/orderSize/limits';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { FormRange } from '@/bot/screens/create/components/FormRange';
import { GridSlippageRow } from '@/bot/screens/create/components/GridSlippageRow';
import { investProblem } from '@/bot/screens/create/components/investProblem';
import { ReplacedChoice } from '@/bot/screens/create/components/ReplacedChoice';
import { useOpenStopLoss } from '@/bot/screens/create/components/stopLossRequest';
import { ParamsList } from '@/component/row/ParamsList';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { priceFormat } from '@/market/pair/priceFormat';
import { latestPrice } from '@/market/ticker/latestPrice';
import { noStop } from './copiedStops';
import { GridAdvanced } from './GridAdvanced';
import { investmentCoinOf, type SpotGridSettings } from './gridDraft';
import { GridInvest } from './GridInvest';
import { LoanFields } from './LoanFields';
import { RangeChoice } from './RangeChoice';
import { spotGridBot } from './spotGridBot';
import { useSpotGridEstimates } from './useSpotGridEstimates';
import { type LoanLimits, type SuggestionQuery, useSpotGridSettings } from './useSpotGridSettings';

interface Props extends BotFormProps {
  /** Suggested ranges. Without them, the range is that of a copied bot, or the user enters it. */
  suggestionQuery?: SuggestionQuery;
  /** Identifies the suggestion in the request if the user doesn't change it. */
  copyOf?: (suggestion: SpotGridSuggestion) => { copyType: string; copyFrom?: string };
  /** Only for grids with borrowed funds. */
  loanLimits?: LoanLimits;
  /**
   * For copies of another user's grid, of which only the investment and the slippage limit can be chosen. These views show the
   * other settings instead of fields.
   */
  fixedSettings?: { header: ReactNode; footer: (invest: string) => ReactNode };
}

const trends = [GridFuturesTrend.long, GridFuturesTrend.short] as const;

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
  // A suggested range changes over time. The period identifies the suggestion.
  return isRangeEntered ? choices : { ...choices, top: '', bottom: '', count: '', period };
};

/**
 * Form fields for all grids on the spot market that trade within a price range: the range, which is suggested or custom, and the
 * investment.
 */
export const GridFields = ({ suggestionQuery, copyOf, loanLimits, fixedSettings, ...props }: Props) => {
  const { kind, symbol, funds, start } = props;
  const st = useStr();
  const num = useNum();
  const settings = useSpotGridSettings(props, { suggestionQuery, loanLimits });
  // `draft` contains the values of the fields. `selectedGrid` contains the settings to send: those values, with the suggested range
  // unless the user has entered one (`customRange`).
  const { draft, change, suggestion, customRange, range, grid: selectedGrid } = settings;
  // If this leverage isn't available for the pair, `draft.leverage` is a lower one.
  const chosenLeverage = settings.entered.leverage;
  const estimates = useSpotGridEstimates(selectedGrid, props);
  const { balances, feeRate, minInvestment, requiredBalance, liquidation, spacing, maxCountForUser } =
    estimates;
  // Set for grids that trade with borrowed funds, which can be short, and can be liquidated: 'loan' if they trade with the loan
  // only, and 'whole' if they also trade with the user's own money.
  const { borrows } = formTermsOf(kind.type);
  const [isSubmitted, setSubmitted] = useState(false);
  const investmentLimits = {
    ...investmentCoinOf(draft, symbol, funds),
    // If both coins are invested, the user enters the size of each order.
    ...(draft.useAllCoins
      ? { available: maxOrderSize(estimates.form), min: getMinAmount(symbol, selectedGrid.bottom)?.toFixed() }
      : { min: minInvestment }),
  };
  /** `isFinalCheck`: an empty amount is a problem, too. */
  const investmentProblem = ({ isFinalCheck }: { isFinalCheck: boolean }) =>
    investProblem(draft.invest, { ...investmentLimits, isSubmitted: isFinalCheck }) ??
    (draft.useAllCoins ? requiredBalance.error : undefined);
  const rangeProblem = () => {
    const { top, bottom, count, trend } = selectedGrid;
    if (isSubmitted && !(isPositive(top) && isPositive(bottom))) return st('grid_error_range');
    return (
      // Only neutral grids need the current price.
      checkPriceErrorV2({ top, bottom, curPrice: '', trend }) ??
      (isSubmitted || count !== '' ? countProblem(count, spacing, maxCountForUser) : undefined)
    );
  };

  const setStopLoss = useOpenStopLoss();
  const create = () => {
    setSubmitted(true);
    const isRangeEntered = customRange !== undefined && !fixedSettings;
    return start({
      ...spotGridBot(selectedGrid, {
        kind,
        symbol,
        values: { ...balances, maxLines: maxCountForUser, fee: feeRate },
        investmentProblem: () => investmentProblem({ isFinalCheck: true }),
        copied: !draft.isCustom && suggestion ? copyOf?.(suggestion) : undefined,
        dedupeKey: dedupeKeyOf(selectedGrid, { isRangeEntered, period: suggestion?.period }),
      }),
      setStopLoss,
    });
  };

  const startLabel =
    fixedSettings && isPositive(draft.invest)
      ? st('ready_start', {
          amount: num(draft.invest, { precision: investmentLimits.precision, coin: investmentLimits.coin }),
        })
      : undefined;
  const areSuggestionsCurrent = suggestionQuery?.isCurrent ?? true;
  const hasRange = draft.isCustom || (suggestion !== undefined && areSuggestionsCurrent);
  const isBalanceMissing = draft.useAllCoins && !funds;
  return (
    <FormFrame button={startLabel} onPress={create} isWaiting={!hasRange || isBalanceMissing}>
      <FormRange
        symbol={symbol}
        grids={[{ ...range, count: range.row, gridType: selectedGrid.gridType }]}
        days={Number(suggestion?.period) || undefined}
        isTyped={draft.isCustom}
      />
      {fixedSettings?.header}
      {borrows && (
        <SliderTopBar
          items={[{ title: st('grid_create_long') }, { title: st('grid_create_short') }]}
          index={trends.findIndex((trend) => trend === draft.trend)}
          // Stops are reset, as they would be on the wrong side of the price.
          onSelected={(index) =>
            change({ trend: trends[index] ?? GridFuturesTrend.long, takeProfit: noStop, stopLoss: noStop })
          }
        />
      )}
      <RangeChoice
        {...{ kind, symbol, settings, estimates, suggestionQuery }}
        isFixed={fixedSettings !== undefined}
        getProblem={rangeProblem}
      />
      {loanLimits && (
        <LoanFields
          {...{ draft, change, symbol }}
          leverages={loanLimits.leverages}
          isLoan={borrows === 'loan'}
        />
      )}
      {loanLimits && chosenLeverage !== undefined && (
        <ReplacedChoice chosen={`${num(chosenLeverage)}x`} applied={`${num(draft.leverage)}x`} />
      )}
      <GridInvest
        {...{ draft, change, symbol, funds, requiredBalance }}
        limits={investmentLimits}
        problem={investmentProblem({ isFinalCheck: isSubmitted })}
      />
      {borrows && (
        <ParamsList
          data={[
            {
              title: st('martingale_ladder_liquidation'),
              value:
                liquidation &&
                liquidationPriceText(liquidation, (price) =>
                  num(price, { ...priceFormat(symbol), coin: symbol.quoteDisplay }),
                ),
            },
          ]}
        />
      )}
      {fixedSettings ? (
        <>
          <GridSlippageRow
            {...{ symbol }}
            trend={selectedGrid.trend}
            slippage={draft.slippage}
            onChange={(slippage) => change({ slippage })}
          />
          {fixedSettings.footer(draft.invest)}
        </>
      ) : (
        <GridAdvanced
          {...{ draft, change, symbol, chosen: selectedGrid, liquidation }}
          bot={() =>
            unstartedSpotGrid(
              { ...estimates.form, currentPrice: latestPrice(symbol) ?? '' },
              // A suggested range replaces the copied one.
              { liquidation, seed: draft.isCustom ? props.seed : undefined },
            )
          }
          // `copyBot`: the new grid belongs to a lead trader's bot. That bot pays for it, and only has money in its quote coin.
          hasBothCoins={!borrows && !props.params.copyBot}
          hasSlippage={!borrows}
          hasDelay={!borrows && !isOnChain(symbol)}
        />
      )}
    </FormFrame>
  );
};
