import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { BotFormProps } from '@/bot/create/BotKind';
import { unstartedGrid } from '@/bot/create/unstartedGrid';
import { GridV4FuturesCreatedOrderTrendTab } from '@/bot/futuresGrid/terms';
import { isPositive } from '@/bot/isPositive';
import { moneyDecimals } from '@/bot/orderSize/limits';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { InvestField } from '@/bot/screens/create/components/InvestField';
import { liquidationRow } from '@/bot/screens/create/components/liquidationRow';
import { ReplacedChoice } from '@/bot/screens/create/components/ReplacedChoice';
import { useOpenStopLoss } from '@/bot/screens/create/components/stopLossRequest';
import { LinkRow } from '@/component/row/LinkRow';
import { ParamsList } from '@/component/row/ParamsList';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { toast } from '@/component/toast/toast';
import { useSymbolInfo } from '@/market/catalogue/useSymbols';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { latestPrice, useDerivedFromPrice } from '@/market/ticker/latestPrice';
import { toOptionalText } from '@/network/answer/fields';
import { AvailableBalanceItem, SwapFromType } from '@/wallet/views/AvailableBalanceItem';
import { EstimatedUse } from './EstimatedUse';
import { FuturesGridAdvanced } from './FuturesGridAdvanced';
import { futuresGridBot, stopSubjectAt } from './futuresGridBot';
import { moneyProblem, shapeProblem } from './futuresGridProblem';
import { reportHedge, reportSuggestedGrid, reportTab } from './futuresGridReports';
import { futuresGridRequest, modeOf, shapeDedupeKeyOf } from './futuresGridRequest';
import { stopsProblem } from './FuturesStops';
import { newNeutralGrid } from './newNeutralGrid';
import { showRecommendedGrids } from './RecommendedGrids';
import { ShapeFields } from './ShapeFields';
import { ShapeRange } from './ShapeRange';
import { riskNameOf } from './suggestionNames';
import { useFuturesGridSettings } from './useFuturesGridSettings';
import { useGridEstimates } from './useGridEstimates';

const { long, fully_hedging } = GridV4FuturesCreatedOrderTrendTab;

/**
 * Form for a new futures grid: a bot that buys and sells repeatedly within a price range. The range is suggested or custom. "Moon"
 * grids have a very wide one that follows the price.
 */
export default function FuturesGridForm(props: BotFormProps) {
  const { kind, symbol, funds, seed, start, onPick } = props;
  const style = useStyle(styles);
  const st = useStr();
  const displayedPair = useSymbolForFuturesMode(symbol, modeOf(symbol));
  // The values pass three steps. `entered`: as the user has entered them. `draft`: without those that this pair doesn't offer, such
  // as a leverage that is too high. `grid`: the settings to send, whose range and leverage (`shape`) can be those of a suggestion.
  const {
    tabs,
    entered,
    draft,
    change,
    trend,
    grid,
    shapeState,
    isWaiting,
    isMoonKind,
    isDollarMargined,
    isFullyHedged,
    canMove,
    areMovingRulesMissing,
    isMoving,
    refetchMovingRules,
  } = useFuturesGridSettings(props);
  const { shape, suggestion, suggestions } = shapeState;
  // `tab`: the direction, such as `long`. `isCustom`: the user enters the range instead of selecting a suggestion.
  const { tab, isCustom, invest } = draft;
  const [, explanation] = tabs.find(([name]) => name === tab) ?? [];
  // Pair to buy the invested coin with dollars.
  const dollarPair = useSymbolInfo(symbol.quote === 'USDT' ? undefined : `${symbol.quote}/USDT`);
  const [isSubmitted, setSubmitted] = useState(false);

  const {
    fee,
    profit,
    minInvestment,
    maxInvestment,
    liquidation,
    liquidationPrices,
    info,
    split,
    isLoading: isEstimating,
  } = useGridEstimates(grid, symbol, displayedPair);
  /** Data to validate the stops against, at a price of the traded pair. */
  const subjectOf = (price?: string) =>
    stopSubjectAt(grid, { symbol, displayedPair }, price, liquidationPrices);
  const stopProblem = useDerivedFromPrice(symbol, (price) => {
    const subject = subjectOf(price);
    return isPositive(subject.currentPrice) ? stopsProblem(grid, subject) : undefined;
  });
  const setStopLoss = useOpenStopLoss();
  const investmentProblem = moneyProblem(grid, {
    symbol,
    available: funds?.quote,
    minInvestment,
    maxInvestment,
    isSubmitted,
  });
  // A copied moon grid keeps all settings, so it isn't reported as a suggestion.
  const isCopiedMoon = isMoonKind && seed?.copyType !== undefined;

  const create = () => {
    setSubmitted(true);
    if (areMovingRulesMissing) {
      toast(st('futures_grid_moving_unknown'));
      return refetchMovingRules();
    }
    if (!isCustom && !isMoonKind && isDollarMargined) reportSuggestedGrid(symbol);
    const risk = suggestion && riskNameOf(suggestion, suggestions);
    /**
     * If the user creates the same grid again after a lost response, this identifies it as a retry, so that no second grid is
     * created. Contains only the user's own choices: suggested values change over time, so only the risk of the suggestion counts.
     */
    const dedupeKey = {
      ...grid,
      // Without the rules by which the range moves, which the server suggests.
      moving: isMoving,
      // The form forgets the stops after a lost response.
      takeProfit: undefined,
      stopLoss: undefined,
      // `shapeDedupeKeyOf` adds these three if they are custom.
      range: undefined,
      gridType: undefined,
      // Moon grids suggest the range only: the user selects the leverage.
      leverage: isMoonKind ? shape.leverage : undefined,
      ...shapeDedupeKeyOf({ ...shape, isCustom, risk }),
    };
    return start({
      setStopLoss,
      ...futuresGridBot(grid, {
        kind,
        symbol,
        displayedPair,
        available: funds?.quote,
        estimates: { fee, minInvestment, maxInvestment, liquidation, liquidationPrices, split },
        dedupeKey,
        // Marks the settings as a suggestion. Otherwise, `start` adds the copied bot, if there is one.
        copied:
          isCustom || isCopiedMoon
            ? undefined
            : { copyType: isMoonKind ? kind.key : 'ai', copyFrom: suggestion?.strategy_id },
      }),
    });
  };

  const isRangeComplete = Object.values(shape.range).every(isPositive);
  const rangeProblem =
    isCustom && (isRangeComplete || isSubmitted) ? shapeProblem(grid, { symbol, fee }) : undefined;
  return (
    <FormFrame
      onPress={create}
      // Waits for the estimates, too, as the confirmation includes the liquidation price.
      isWaiting={isWaiting || isEstimating}
    >
      <ShapeRange {...{ symbol, displayedPair, shape }} isTyped={isCustom} isFullyHedged={isFullyHedged} />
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
        isPreset={isMoonKind}
      />
      {(isCustom || isMoonKind) && (
        <ReplacedChoice chosen={`${entered.leverage}x`} applied={`${draft.leverage}x`} />
      )}
      <View style={style.money}>
        <InvestField
          value={invest}
          onChange={(text) => change({ invest: text })}
          coin={symbol.quoteDisplay}
          precision={moneyDecimals(symbol)}
          available={funds?.quote}
          balanceRow={
            funds &&
            dollarPair && (
              <AvailableBalanceItem
                symbol={dollarPair}
                // For analytics only: all kinds of futures grids are reported under this name.
                from={SwapFromType.ai_hedging}
                available={funds.quote}
                quoteDisplay={symbol.quoteDisplay}
              />
            )
          }
          min={minInvestment}
          problem={investmentProblem}
        />
        {investmentProblem === undefined && (
          <EstimatedUse split={split} isLoading={isEstimating} symbol={symbol} />
        )}
        {kind.key === 'future_grid_v4' && symbol.quote === 'USDT' && onPick && isPositive(invest) && (
          <LinkRow
            role="button"
            text={st('futures_grid_recommended_open')}
            onPress={() => showRecommendedGrids(invest)}
          />
        )}
      </View>
      <ParamsList
        data={[
          {
            title: st('grid_create_profit'),
            value: isFullyHedged ? undefined : profit,
            explanation: st('grid_create_profit_text'),
          },
          liquidationRow(liquidation, isEstimating),
        ]}
      />
      <FuturesGridAdvanced
        {...{ draft, change, symbol, displayedPair, trend, canMove, stopProblem }}
        // Called when a stop is edited. `neutral` and `bot` are for the profit at the stop.
        subject={() => {
          const price = latestPrice(symbol);
          const request = futuresGridRequest(kind.type, grid, symbol, price ?? '');
          return {
            ...subjectOf(price),
            neutral: fee ? newNeutralGrid(grid, symbol, price, fee) : undefined,
            bot: unstartedGrid(request, toOptionalText(request.condition) ?? price, {
              info,
              // A suggested range replaces the copied one.
              seed: isCustom || isCopiedMoon ? seed : undefined,
            }),
          };
        }}
      />
    </FormFrame>
  );
}

const styles = createStyles((t) => ({
  money: { gap: 8 },
  note: { ...font.label, color: t.secondary },
}));
