import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { changeStop } from '@/bot/change/stops/futuresGridStops';
import { currentLiquidation } from '@/bot/futuresGrid/displayedLiquidation';
import type { NeutralGrid } from '@/bot/futuresGrid/neutralGridProfit';
import { canPayOutDollars, isFullyHedgingByOrder } from '@/bot/futuresGrid/orderMode';
import { useFeeRate } from '@/bot/grid/feeRate';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import { profitSinceReinvesting } from '@/bot/profit/settledProfit';
import type { FuturesGridFormProps } from '@/bot/screens/change/futuresGridSheet';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { botRangeText } from '@/bot/screens/components/rangeText';
import { currentStopDraft } from '@/bot/screens/components/stops/currentStopDraft';
import type { StopSide } from '@/bot/screens/components/stops/stopDraft';
import { type StopSubject, toStopProfit } from '@/bot/screens/components/stops/stopProblem';
import { useLiquidationRows } from '@/bot/screens/components/useLiquidationRows';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { reportOutcome } from '@/change/reportOutcome';
import { parseRealPriceToDisplay } from '@/market/coinMargined/inputPrice';
import { latestPrice } from '@/market/ticker/latestPrice';
import { toOptionalText } from '@/network/answer/fields';
import { orNaN } from '@/network/number/SafeDecimal';
import { ProfitNow } from './ProfitNow';
import { StopForm } from './StopForm';

// Coin-margined grids trade at 1 ÷ the displayed price. Users read and enter displayed prices, which a grid has in fields such as
// `highForUI`. The same fields without `ForUI` are prices of the traded pair.

type StopContext = Pick<FuturesGridFormProps, 'order' | 'grid' | 'displayedPair'> & {
  side: StopSide;
  /** Fee rate as a fraction. Empty while loading. */
  fee: string;
};

/**
 * Data to predict the profit of a neutral grid at its take-profit, which is a number of trades. The prediction continues the
 * profit of the grid's trades so far. It is calculated with prices of the traded pair.
 */
const neutralGridOf = ({ order, grid, fee }: StopContext, gridProfit = Number.NaN): NeutralGrid => ({
  top: grid.high,
  bottom: grid.low,
  count: grid.number,
  gridType: grid.gridType ?? '',
  mode: grid.mode,
  price: orNaN(latestPrice(order)),
  perGridVol: orNaN(toOptionalText(botData(order).per_volume)),
  invest: grid.quote_investment,
  fee,
  profit: gridProfit,
  trx: grid.trx_history,
});

/** Current state of the bot, to validate the stop that the user enters. Its prices are displayed ones, like the stop. */
const subjectOf = (context: StopContext): StopSubject => {
  const { order, grid, displayedPair, side } = context;
  // The same bot and grid as `order` and `grid`, but with the profit at the latest price.
  const liveBot = botWithProfit(order.id).read();
  const liveGrid = liveBot?.exchangeGridV4FuturesOrder;
  const isWaiting = grid.isConditionAndNotTriggered;
  const marketPrice = parseRealPriceToDisplay(latestPrice(order), displayedPair.precision, grid.mode) ?? '0';
  return {
    side,
    trend: grid.trendForUI,
    top: String(grid.highForUI),
    bottom: String(grid.lowForUI),
    isWaiting,
    // A waiting bot will start at its trigger price.
    currentPrice: isWaiting ? String(grid.conditionForUI) : marketPrice,
    liquidation: currentLiquidation(grid),
    trades: grid.trx_history,
    // Only used for neutral grids.
    neutral: neutralGridOf(context, liveGrid?.gridProfit),
    // The server compares stops with the profit since the last reinvestment.
    profit: toStopProfit(liveGrid && profitSinceReinvesting(liveGrid)),
    bot: liveBot,
  };
};

/** Sets, changes or removes a stop of a running futures grid. */
const RunningStop = ({
  order,
  grid,
  displayedPair,
  onDone,
  side,
}: FuturesGridFormProps & { side: StopSide }) => {
  const st = useStr();
  const num = useNum();
  const liquidation = useLiquidationRows({ grid, displayedPair });
  const fee = useFeeRate(order);
  const stopType = side === 'tp' ? ChangeTriggerPriceType.stopProfit : ChangeTriggerPriceType.stopLoss;
  return (
    <StopForm
      order={order}
      subject={() => subjectOf({ order, grid, displayedPair, side, fee })}
      initial={currentStopDraft(grid, side)}
      displayedPair={displayedPair}
      offersDollars={canPayOutDollars(order.quote)}
      rows={[
        // A fully hedged grid never trades, so its range has no meaning.
        ...(isFullyHedgingByOrder(order)
          ? []
          : [
              {
                title: st('bot_grid_confirm_range'),
                value: botRangeText(order, num, displayedPair, grid.lowForUI, grid.highForUI),
              },
            ]),
        currentPriceRow(order, displayedPair, grid.mode),
        {
          // Reinvested profit and the results of reduced positions don't count for a stop. The title then says that this isn't the
          // total profit.
          title: st(grid.profitReinvest || grid.profit_reduce ? 'running_stop_counted' : 'bot_stop_earned'),
          value: <ProfitNow id={order.id} />,
        },
        ...liquidation,
      ]}
      onDone={onDone}
      // `problemNow` validates the stop again right before the request.
      onChange={(stop, done, problemNow) =>
        changeStop(order, stopType, stop, problemNow, reportOutcome(done))
      }
    />
  );
};
export default RunningStop;
