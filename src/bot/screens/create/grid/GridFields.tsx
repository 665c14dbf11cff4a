import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { BotFormProps } from '@/bot/create/BotKind';
import { unstartedSpotGrid } from '@/bot/create/unstartedGrid';
import { liquidationPriceText } from '@/bot/futuresGrid/liquidationPrice';
import { isOnChain } from '@/bot/grid/isOnChain';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { FormRange } from '@/bot/screens/create/components/FormRange';
import { ReplacedChoice } from '@/bot/screens/create/components/ReplacedChoice';
import { ParamsList } from '@/component/row/ParamsList';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { priceFormat } from '@/market/pair/priceFormat';
import { latestPrice } from '@/market/ticker/latestPrice';
import { noStop } from './copiedStops';
import { GridAdvanced } from './GridAdvanced';
import { GridInvest } from './GridInvest';
import { LoanFields } from './LoanFields';
import { RangeChoice } from './RangeChoice';
import { type SpotGridFormOptions, useSpotGridForm } from './useSpotGridForm';

const trends = [GridFuturesTrend.long, GridFuturesTrend.short] as const;

/**
 * Form fields for all grids on the spot market that trade within a price range: the range, which is suggested or custom, and the
 * investment. With `loanTerms`, the grid trades with borrowed funds.
 */
export const GridFields = ({
  suggestionQuery,
  identifySuggestion,
  loanTerms,
  ...props
}: BotFormProps & SpotGridFormOptions) => {
  const { kind, symbol, funds, params, seed } = props;
  const st = useStr();
  const num = useNum();
  const { settings, estimates, amount, rangeProblem, isWaiting, create } = useSpotGridForm(props, {
    suggestionQuery,
    identifySuggestion,
    loanTerms,
  });
  // `draft` contains the values of the fields, and `grid` the settings to send. These include the suggested range, unless the user
  // has entered one.
  const { draft, change, grid, suggestion } = settings;
  const { top, bottom, count, gridType } = grid;
  const { requiredBalance, liquidation } = estimates;
  const isBorrowing = loanTerms !== undefined;
  // Despite its name, `copyBot` isn't copied: it is the user's lead bot, which pays for the new grid.
  const isPaidByLeadBot = params.copyBot !== undefined;
  // If this leverage isn't available for the pair, `draft.leverage` is a lower one.
  const chosenLeverage = settings.entered.leverage;
  const priceText = (price: string) => num(price, { ...priceFormat(symbol), coin: symbol.quoteDisplay });
  return (
    <FormFrame onPress={create} isWaiting={isWaiting}>
      <FormRange
        symbol={symbol}
        grids={[{ top, bottom, count, gridType }]}
        days={Number(suggestion?.period) || undefined}
        isTyped={draft.isCustom}
      />
      {isBorrowing && (
        <SliderTopBar
          items={[{ title: st('grid_create_long') }, { title: st('grid_create_short') }]}
          index={trends.findIndex((trend) => trend === draft.trend)}
          // Stops are reset, as they would be on the wrong side of the price.
          onSelected={(index) =>
            change({ trend: trends[index] ?? GridFuturesTrend.long, takeProfit: noStop, stopLoss: noStop })
          }
        />
      )}
      <RangeChoice {...{ kind, symbol, settings, estimates, suggestionQuery }} problem={rangeProblem} />
      {isBorrowing && (
        <LoanFields
          {...{ draft, change, symbol }}
          leverages={loanTerms.leverages}
          isLoanGrid={loanTerms.isLoanGrid}
        />
      )}
      {isBorrowing && chosenLeverage !== undefined && (
        <ReplacedChoice chosen={`${num(chosenLeverage)}x`} applied={`${num(draft.leverage)}x`} />
      )}
      <GridInvest {...{ draft, change, symbol, funds, requiredBalance, amount }} />
      {isBorrowing && (
        <ParamsList
          data={[
            {
              title: st('martingale_ladder_liquidation'),
              value: liquidation && liquidationPriceText(liquidation, priceText),
            },
          ]}
        />
      )}
      <GridAdvanced
        {...{ draft, change, symbol, chosen: grid, liquidation }}
        bot={() =>
          unstartedSpotGrid(
            { ...estimates.form, currentPrice: latestPrice(symbol) ?? '' },
            // A suggested range replaces the copied one.
            { liquidation, seed: draft.isCustom ? seed : undefined },
          )
        }
        // Lead bots only have money in their quote coin.
        hasBothCoins={!isBorrowing && !isPaidByLeadBot}
        hasSlippage={!isBorrowing}
        hasDelay={!isBorrowing && !isOnChain(symbol)}
      />
    </FormFrame>
  );
};
