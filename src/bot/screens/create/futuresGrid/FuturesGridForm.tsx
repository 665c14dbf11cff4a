import { useState } from 'react';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { BotFormProps, BotKind } from '@/bot/create/BotKind';
import { unstartedGrid } from '@/bot/create/unstartedGrid';
import { GridV4FuturesCreatedOrderTrendTab } from '@/bot/futuresGrid/terms';
import { isPositive } from '@/bot/isPositive';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { liquidationRow } from '@/bot/screens/create/components/liquidationRow';
import { ReplacedChoice } from '@/bot/screens/create/components/ReplacedChoice';
import { useOpenStopLoss } from '@/bot/screens/create/components/stopLossRequest';
import { ParamsList } from '@/component/row/ParamsList';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { toast } from '@/component/toast/toast';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { latestPrice, useDerivedFromPrice } from '@/market/ticker/latestPrice';
import { toOptionalText } from '@/network/answer/fields';
import { FuturesGridAdvanced } from './FuturesGridAdvanced';
import { futuresGridBot, stopSubjectAt } from './futuresGridBot';
import { FuturesGridInvest } from './FuturesGridInvest';
import { moneyProblem, shapeProblem } from './futuresGridProblem';
import { reportHedge, reportSuggestedGrid, reportTab } from './futuresGridReports';
import { futuresGridRequest, modeOf } from './futuresGridRequest';
import { stopsProblem } from './FuturesStops';
import { newNeutralGrid } from './newNeutralGrid';
import { ShapeFields } from './ShapeFields';
import { ShapeRange } from './ShapeRange';
import { dedupeRiskOf } from './suggestionNames';
import { useFuturesGridSettings } from './useFuturesGridSettings';
import { useGridEstimates } from './useGridEstimates';

const { long, fully_hedging } = GridV4FuturesCreatedOrderTrendTab;

type Settings = ReturnType<typeof useFuturesGridSettings>;

/**
 * If the user creates the same grid again after a lost response, this key identifies it as a retry, so that no second grid is
 * created. It contains what the user has chosen, except for the stops, which the form forgets after a lost response.
 */
const dedupeKeyOf = ({ grid, draft, isMoving, isMoonForm, shapeState }: Settings) => {
  const { tab, invest, extraMargin, trigger, slippage, cateType, range, gridType, leverage } = grid;
  const choices = { tab, invest, extraMargin, trigger, slippage, cateType, moving: isMoving };
  if (draft.isCustom) return { ...choices, range, gridType, leverage };
  // The values of a suggestion can have changed when the user tries again, so only its risk counts.
  const { suggestion, suggestions } = shapeState;
  const risk = suggestion && dedupeRiskOf(suggestion, suggestions);
  // In the form for moon grids, the user selects the leverage.
  return isMoonForm ? { ...choices, risk, leverage } : { ...choices, risk };
};

/** Tabs for the direction of the grid, such as "Rising", with an explanation of the selected one. */
const DirectionTabs = ({ kind, settings }: { kind: BotKind; settings: Settings }) => {
  const { tabs, entered, draft, change, isFullyHedged } = settings;
  const { tab } = draft;
  const style = useStyle(styles);
  const st = useStr();
  const [, explanation] = tabs.find(([name]) => name === tab) ?? [];
  return (
    <>
      {tabs.length > 1 && (
        <SliderTopBar
          items={tabs.map(([name]) => ({ title: st(`futures_grid_${name}`) }))}
          index={tabs.findIndex(([name]) => name === tab)}
          // Stops are reset, as they would be on the wrong side of the price.
          onSelected={(index) => {
            const selectedTab = tabs[index]?.[0] ?? long;
            if (selectedTab === tab) return;
            reportTab(kind.key, selectedTab);
            change({ tab: selectedTab, takeProfit: undefined, stopLoss: undefined });
          }}
        />
      )}
      <ReplacedChoice chosen={st(`futures_grid_${entered.tab}`)} applied={st(`futures_grid_${tab}`)} />
      {explanation && (
        <Text style={style.note}>{st(isFullyHedged ? 'futures_grid_fully_hedging_does' : explanation)}</Text>
      )}
    </>
  );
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
  // `draft` has the values of the fields. `grid` has the settings to send, with the range and leverage of the selected suggestion.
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
  // If the form for moon grids was opened to copy a bot, the range is a suggested one, too, but the grid counts as a copy.
  const isMoonCopy = isMoonForm && seed?.copyType !== undefined;
  const isSuggested = !isCustom && !isMoonCopy;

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
        copied: isSuggested
          ? { copyType: isMoonForm ? kind.key : 'ai', copyFrom: shapeState.suggestion?.strategy_id }
          : undefined,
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
        seed: isSuggested ? undefined : seed,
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
          const willBeFullyHedged = changes.suggestion === fully_hedging;
          if (kind.key === 'HEDGING_GRID' && changes.suggestion && willBeFullyHedged !== isFullyHedged)
            reportHedge(willBeFullyHedged);
          change(changes);
        }}
        problem={rangeProblem}
        isPreset={isMoonForm}
      />
      {
        // The user selects the leverage, and the pair may not offer it.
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

const styles = createStyles((t) => ({
  note: { ...font.label, color: t.secondary },
}));
