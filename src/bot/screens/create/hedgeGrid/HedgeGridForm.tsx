import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { BotFormProps } from '@/bot/create/BotKind';
import { enteredAmountOf } from '@/bot/create/seed';
import { unstartedGrid } from '@/bot/create/unstartedGrid';
import { type HedgeSide, hedgeSideNames, hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import { useFeeRate } from '@/bot/grid/feeRate';
import { isPositive } from '@/bot/isPositive';
import { moneyDecimals } from '@/bot/orderSize/limits';
import { Notes } from '@/bot/screens/components/Notes';
import { AdvancedSettings } from '@/bot/screens/create/components/AdvancedSettings';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { liquidationRow } from '@/bot/screens/create/components/liquidationRow';
import { useOpenStopLoss } from '@/bot/screens/create/components/stopLossRequest';
import { shapeProblem } from '@/bot/screens/create/futuresGrid/futuresGridProblem';
import { FuturesStops, stopsProblem } from '@/bot/screens/create/futuresGrid/FuturesStops';
import { cleanName } from '@/community/people/isolatedName';
import { AlertOb } from '@/component/alert/AlertOb';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { useChoice } from '@/component/form/FormScope';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { ParamsList } from '@/component/row/ParamsList';
import { latestPrice, useDerivedFromPrice } from '@/market/ticker/latestPrice';
import { hedgeBot, hedgeStopSubject, totalLimitProblem } from './hedgeBot';
import { HedgeRange } from './HedgeRange';
import {
  choicesOf,
  type Hedge,
  hedgeDraftFrom,
  type HedgeLeg,
  type LegChoices,
  hedgeRequest,
  legsOf,
  totalInvestmentOf,
} from './hedgeRequest';
import { LegCard } from './LegCard';
import { LegSheetWithBalance } from './LegSheetWithBalance';
import { useHedgeInfo } from './useHedgeInfo';

/**
 * `FuturesStops` needs a trend, as it shows neutral grids differently. Those of a hedge aren't neutral: "short" would do as well.
 */
const trend = GridFuturesTrend.long;

/**
 * Form for hedge bots: a long and a short grid for the same pair with shared margin. The code calls these grids legs, and "long"
 * and "short" their sides.
 */
export default function HedgeGridForm({ kind, symbol, funds, seed, params, start }: BotFormProps) {
  const st = useStr();
  const num = useNum();
  const [hedge, setHedge] = useState(() =>
    hedgeDraftFrom(seed?.order, enteredAmountOf(seed, symbol.quote), moneyDecimals(symbol)),
  );
  // Settings of the grids that stay when the user selects another pair, such as the leverage. `hedge` is discarded then.
  const [legChoices, setLegChoices] = useChoice<Partial<Record<HedgeSide, LegChoices>>>('legs', {
    long: choicesOf(hedge.long),
    short: choicesOf(hedge.short),
  });
  const updateHedge = (changes: Partial<Hedge>) => setHedge((last) => ({ ...last, ...changes }));
  // The grids that the user has set up: a hedge can have one or both.
  const legs = legsOf(hedge);
  const coin = symbol.quoteDisplay;
  const precision = moneyDecimals(symbol);
  const fee = useFeeRate(symbol);
  const { liquidation, liquidationPrices, maxInvestment, info, warning, isLoading } = useHedgeInfo(
    // Without an investment, the server would estimate that there is no liquidation. Stops don't change the estimate, so editing
    // them needs no new request.
    legs.length && legs.every(({ leg }) => isPositive(leg.invest))
      ? hedgeRequest(kind.type, { ...hedge, takeProfit: undefined, stopLoss: undefined }, symbol)
      : undefined,
    symbol,
  );

  const open = (side: HedgeSide) => {
    showQuestion<HedgeLeg>(presentInSheet(), ({ answer, close }) => (
      <LegSheetWithBalance
        {...{ side, symbol, hedge }}
        choices={legChoices[side]}
        type={kind.type}
        // Within a copy bot, that bot's balance pays for the new one.
        leadBotId={params.copyBot?.id}
        onSet={answer}
        onClose={close}
      />
    )).subscribe((leg) => {
      updateHedge({ [side]: leg });
      setLegChoices((last) => ({ ...last, [side]: choicesOf(leg) }));
    });
  };
  const remove = (side: HedgeSide) => {
    const order = st(hedgeSideNames[side]);
    AlertOb({
      title: st('hedge_grid_trend_delete_title'),
      content: st('hedge_grid_trend_delete_content', { order }),
      okText: st('hedge_grid_leg_remove'),
    }).subscribe((isConfirmed) => {
      // Stops are removed together with the last grid.
      if (isConfirmed)
        updateHedge({
          [side]: undefined,
          ...(legs.length === 1 && { takeProfit: undefined, stopLoss: undefined }),
        });
    });
  };

  const setStopLoss = useOpenStopLoss();
  /** A copy of a shared bot keeps the name that the user has seen. Other bots get no custom name. */
  const sharedName = seed?.copyType === 'webshare' ? cleanName(seed.order.customize_name ?? '') : '';
  const create = () =>
    start({
      setStopLoss,
      ...hedgeBot(hedge, {
        kind,
        symbol,
        available: funds?.quote,
        estimates: { fee, maxInvestment, warning, liquidation, liquidationPrices },
        name: sharedName || undefined,
      }),
    });

  const stopProblem = useDerivedFromPrice(
    symbol,
    (price) => price && stopsProblem(hedge, hedgeStopSubject(price, liquidationPrices)),
  );
  const limitProblem = totalLimitProblem(hedge, symbol, maxInvestment);
  const exceedsBalance = funds !== undefined && totalInvestmentOf(hedge).greaterThan(funds.quote);
  return (
    // The confirmation includes the liquidation price.
    <FormFrame onPress={create} isWaiting={isLoading}>
      <HedgeRange {...{ symbol, hedge }} />
      {hedgeSides.map((side) => (
        <LegCard
          key={side}
          {...{ side, symbol }}
          leg={hedge[side]}
          problem={hedge[side] && shapeProblem(hedge[side], { symbol, fee })}
          onOpen={() => open(side)}
          onRemove={() => remove(side)}
        />
      ))}
      <ParamsList
        data={[
          {
            title: st('hedge_grid_whole'),
            value: legs.length ? num(totalInvestmentOf(hedge), { precision, coin }) : undefined,
          },
          {
            title: st('word_available'),
            value: funds && num(funds.quote, { precision, coin, rounding: 'floor' }),
          },
          liquidationRow(liquidation, isLoading),
        ]}
      />
      <Notes
        notes={[
          exceedsBalance && { text: st('trade_error_balance_not_enough'), isWarning: true },
          limitProblem !== undefined && { text: limitProblem, isWarning: true },
          warning !== '' && { text: warning, isWarning: true },
        ]}
      />
      {legs.length > 0 && (
        <AdvancedSettings isSet={[hedge.extraMargin, hedge.takeProfit, hedge.stopLoss].some(Boolean)}>
          <TradeInputV2
            label={st('grid_futures_dynamic_margin')}
            value={hedge.extraMargin}
            onTextChanged={(extraMargin) => updateHedge({ extraMargin })}
            precision={precision}
            suffix={coin}
          />
          <FuturesStops
            closesAtMarket
            value={hedge}
            onChange={updateHedge}
            subject={() => {
              const price = latestPrice(symbol);
              const bot = unstartedGrid(hedgeRequest(kind.type, hedge, symbol), price, { info, seed });
              return { ...hedgeStopSubject(price, liquidationPrices), bot };
            }}
            trend={trend}
            pair={symbol}
            displayedPair={symbol}
            coin={coin}
          />
          <FieldProblem text={stopProblem} />
        </AdvancedSettings>
      )}
    </FormFrame>
  );
}
