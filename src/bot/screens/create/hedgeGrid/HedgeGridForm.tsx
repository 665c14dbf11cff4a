import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { BotFormProps } from '@/bot/create/BotKind';
import { unstartedGrid } from '@/bot/create/unstartedGrid';
import { hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import { useFeeRate } from '@/bot/grid/feeRate';
import { isPositive } from '@/bot/isPositive';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { Notes } from '@/bot/screens/components/Notes';
import { AdvancedSettings } from '@/bot/screens/create/components/AdvancedSettings';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { liquidationRow } from '@/bot/screens/create/components/liquidationRow';
import { useOpenStopLoss } from '@/bot/screens/create/components/stopLossRequest';
import { shapeProblem } from '@/bot/screens/create/futuresGrid/futuresGridProblem';
import { FuturesStops, stopsProblem } from '@/bot/screens/create/futuresGrid/FuturesStops';
import { cleanName } from '@/community/people/isolatedName';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { ParamsList } from '@/component/row/ParamsList';
import { latestPrice, useDerivedFromPrice } from '@/market/ticker/latestPrice';
import { hedgeBot, hedgeStopSubject, placeholderTrend, totalLimitProblem } from './hedgeBot';
import { HedgeRange } from './HedgeRange';
import { type Hedge, hedgeRequest, legsOf, totalInvestmentOf } from './hedgeRequest';
import { LegCard } from './LegCard';
import { useHedgeDraft } from './useHedgeDraft';
import { useHedgeInfo } from './useHedgeInfo';

interface AdvancedProps extends Pick<BotFormProps, 'kind' | 'symbol' | 'seed'> {
  hedge: Hedge;
  onChange: (changes: Partial<Hedge>) => void;
  estimates: Pick<ReturnType<typeof useHedgeInfo>, 'info' | 'liquidationPrices'>;
}

/** Collapsible section with the extra margin, the take-profit and the stop-loss. They apply to both grids together. */
const HedgeAdvanced = ({ kind, symbol, seed, hedge, onChange, estimates }: AdvancedProps) => {
  const st = useStr();
  const { info, liquidationPrices } = estimates;
  const stopProblem = useDerivedFromPrice(
    symbol,
    (price) => price && stopsProblem(hedge, hedgeStopSubject(price, liquidationPrices)),
  );
  /** Called while the user edits a stop, to validate it, and to calculate the profit of `bot` at that price. */
  const getStopSubject = () => {
    const price = latestPrice(symbol);
    const bot = unstartedGrid(hedgeRequest(kind.type, hedge, symbol), price, { info, seed });
    return { ...hedgeStopSubject(price, liquidationPrices), bot };
  };
  return (
    <AdvancedSettings isSet={[hedge.extraMargin, hedge.takeProfit, hedge.stopLoss].some(Boolean)}>
      <TradeInputV2
        label={st('grid_futures_dynamic_margin')}
        value={hedge.extraMargin}
        onTextChanged={(extraMargin) => onChange({ extraMargin })}
        precision={investmentDecimals(symbol)}
        suffix={symbol.quoteDisplay}
      />
      <FuturesStops
        closesAtMarket
        value={hedge}
        onChange={onChange}
        subject={getStopSubject}
        trend={placeholderTrend}
        pair={symbol}
        displayedPair={symbol}
        coin={symbol.quoteDisplay}
      />
      <FieldProblem text={stopProblem} />
    </AdvancedSettings>
  );
};

/**
 * Form for hedge bots: a long and a short grid for the same pair with shared margin. The code calls these grids legs, and "long"
 * and "short" their sides.
 */
export default function HedgeGridForm(props: BotFormProps) {
  const { kind, symbol, funds, seed, start } = props;
  const st = useStr();
  const num = useNum();
  const { hedge, updateHedge, editLeg, removeLeg } = useHedgeDraft(props);
  // The grids that the user has set up: a hedge can have one or both.
  const legs = legsOf(hedge);
  const coin = symbol.quoteDisplay;
  const precision = investmentDecimals(symbol);
  const fee = useFeeRate(symbol);
  const { isLoading, ...estimates } = useHedgeInfo(
    // Without an investment, the server would estimate that there is no liquidation. Stops don't change the estimate, so editing
    // them needs no new request.
    legs.length && legs.every(({ leg }) => isPositive(leg.invest))
      ? hedgeRequest(kind.type, { ...hedge, takeProfit: undefined, stopLoss: undefined }, symbol)
      : undefined,
    symbol,
  );
  const { liquidation, maxInvestment, warning: liquidationWarning } = estimates;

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
        estimates: { ...estimates, fee },
        name: sharedName || undefined,
      }),
    });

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
          onOpen={() => editLeg(side)}
          onRemove={() => removeLeg(side)}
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
          liquidationWarning !== '' && { text: liquidationWarning, isWarning: true },
        ]}
      />
      {legs.length > 0 && (
        <HedgeAdvanced {...{ kind, symbol, seed, hedge, estimates }} onChange={updateHedge} />
      )}
    </FormFrame>
  );
}
