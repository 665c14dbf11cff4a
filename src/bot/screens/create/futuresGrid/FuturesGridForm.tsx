import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import type { BotFormProps } from '@/bot/create/BotKind';
import { unstartedGrid } from '@/bot/create/unstartedGrid';
import { GridV4FuturesCreatedOrderTrendTab } from '@/bot/futuresGrid/terms';
import { isPositive } from '@/bot/isPositive';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { liquidationRow } from '@/bot/screens/create/components/liquidationRow';
import { ReplacedChoice } from '@/bot/screens/create/components/ReplacedChoice';
import { useOpenStopLoss } from '@/bot/screens/create/components/stopLossRequest';
import { ParamsList } from '@/component/row/ParamsList';
import { toast } from '@/component/toast/toast';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { latestPrice, useDerivedFromPrice } from '@/market/ticker/latestPrice';
import { toOptionalText } from '@/network/answer/fields';
import { dedupeKeyOf } from './dedupeKeyOf';
import { DirectionTabs } from './DirectionTabs';
import { FuturesGridAdvanced } from './FuturesGridAdvanced';
import { futuresGridBot, stopSubjectAt } from './futuresGridBot';
import { FuturesGridInvest } from './FuturesGridInvest';
import { moneyProblem, shapeProblem } from './futuresGridProblem';
import { reportHedge, reportSuggestedGrid } from './futuresGridReports';
import { futuresGridRequest, modeOf } from './futuresGridRequest';
import { stopsProblem } from './FuturesStops';
import { newNeutralGrid } from './newNeutralGrid';
import { ShapeFields } from './ShapeFields';
import { ShapeRange } from './ShapeRange';
import { useFuturesGridSettings } from './useFuturesGridSettings';
import { useGridEstimates } from './useGridEstimates';

/** Key of a suggestion. It isn't a tab, despite the name of the enum. */
const fullHedge = GridV4FuturesCreatedOrderTrendTab.fully_hedging;

/** Source of a new grid's settings for the request, if it counts as a suggested grid. Undefined for custom ranges and copies. */
const suggestionSourceOf = (
  { draft, isMoonForm, shapeState }: ReturnType<typeof useFuturesGridSettings>,
  { kind, seed }: BotFormProps,
) => {
  if (draft.isCustom) return undefined;
  const copyFrom = shapeState.suggestion?.strategy_id;
  if (!isMoonForm) return { copyType: 'ai', copyFrom };
  // The form for moon grids only has suggested ranges, even if it was opened to copy a bot.
  const isCopy = seed?.copyType !== undefined;
  return isCopy ? undefined : { copyType: kind.key, copyFrom };
};

/**
 * Form for a new futures grid: a bot that buys and sells repeatedly within a price range. The user enters a custom range, or
 * selects a suggestion. Two kinds of suggestions are special: "moon" grids have a very wide range that follows the price, and
 * "fully hedged" ones never trade. With `isMoonForm`, the form is for moon grids only.
 */
export default function FuturesGridForm(props: BotFormProps) {
  const { kind, symbol, funds, seed, start, onPick } = props;
  const st = useStr();
  const displayedPair = useSymbolForFuturesMode(symbol, modeOf(symbol));
  const settings = useFuturesGridSettings(props);
  // `draft` has the values of the fields, and `grid` the settings to send, with the range and leverage of the selected suggestion.
  const { draft, grid, change, shapeState, isMoonForm, isFullyHedged } = settings;
  const { isCustom } = draft;
  const [isSubmitted, setSubmitted] = useState(false);

  const estimates = useGridEstimates(grid, symbol, displayedPair);
  const { fee, minInvestment, maxInvestment, liquidation, isLoading: isEstimating } = estimates;
  /** Data to validate the stops against, at a price of the traded pair. */
  const subjectAt = (price?: string) =>
    stopSubjectAt(grid, { symbol, displayedPair }, price, estimates.liquidationPrices);
  const stopProblem = useDerivedFromPrice(symbol, (price) => {
    const subject = subjectAt(price);
    return isPositive(subject.currentPrice) ? stopsProblem(grid, subject) : undefined;
  });
  const setStopLoss = useOpenStopLoss();
  const suggestionSource = suggestionSourceOf(settings, props);

  const create = () => {
    setSubmitted(true);
    if (settings.areMovingRulesMissing) {
      toast(st('futures_grid_moving_unknown'));
      return settings.refetchMovingRules();
    }
    if (!isCustom && !isMoonForm && settings.isDollarMargined) reportSuggestedGrid(symbol);
    return start({
      setStopLoss,
      ...futuresGridBot(grid, {
        kind,
        symbol,
        displayedPair,
        available: funds?.quote,
        estimates,
        dedupeKey: dedupeKeyOf(settings),
        // If this is undefined, `start` adds the copied bot, if there is one.
        copied: suggestionSource,
      }),
    });
  };

  /** The same data as `subjectAt`, and what is needed to show the profit at a stop while the user edits it. */
  const editedStopSubject = () => {
    const price = latestPrice(symbol);
    const request = futuresGridRequest(kind.type, grid, symbol, price ?? '');
    return {
      ...subjectAt(price),
      neutral: fee ? newNeutralGrid(grid, symbol, price, fee) : undefined,
      bot: unstartedGrid(request, toOptionalText(request.condition) ?? price, {
        info: estimates.info,
        seed: suggestionSource ? undefined : seed,
      }),
    };
  };

  const isRangeComplete = Object.values(grid.range).every(isPositive);
  const rangeProblem =
    isCustom && (isRangeComplete || isSubmitted) ? shapeProblem(grid, { symbol, fee }) : undefined;
  return (
    <FormFrame
      onPress={create}
      // Waits for the estimates, too, as the confirmation includes the liquidation price.
      isWaiting={settings.isWaiting || isEstimating}
    >
      <ShapeRange {...{ symbol, displayedPair, isFullyHedged }} shape={grid} isTyped={isCustom} />
      <DirectionTabs {...{ kind, settings }} />
      <ShapeFields
        {...shapeState}
        {...{ draft, symbol, displayedPair }}
        change={(changes) => {
          if (kind.key === 'HEDGING_GRID' && changes.suggestion) {
            const willBeFullyHedged = changes.suggestion === fullHedge;
            if (willBeFullyHedged !== isFullyHedged) reportHedge(willBeFullyHedged);
          }
          change(changes);
        }}
        problem={rangeProblem}
        isPreset={isMoonForm}
      />
      {
        // Except in the form for moon grids, suggestions have a leverage of their own.
        (isCustom || isMoonForm) && (
          <ReplacedChoice chosen={`${settings.entered.leverage}x`} applied={`${draft.leverage}x`} />
        )
      }
      <FuturesGridInvest
        {...{ kind, symbol, funds, onPick, isEstimating }}
        invest={draft.invest}
        onChange={(invest) => change({ invest })}
        min={minInvestment}
        problem={moneyProblem(grid, {
          symbol,
          available: funds?.quote,
          minInvestment,
          maxInvestment,
          isSubmitted,
        })}
        split={estimates.split}
      />
      <ParamsList
        data={[
          {
            title: st('grid_create_profit'),
            value: isFullyHedged ? undefined : estimates.profit,
            explanation: st('grid_create_profit_text'),
          },
          liquidationRow(liquidation, isEstimating),
        ]}
      />
      <FuturesGridAdvanced
        {...{ draft, change, symbol, displayedPair, stopProblem }}
        trend={settings.trend}
        hasMovingSwitch={settings.hasMovingSwitch}
        subject={editedStopSubject}
      />
    </FormFrame>
  );
}
