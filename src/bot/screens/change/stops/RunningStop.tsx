import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { changeStop } from '@/bot/change/stops/futuresGridStops';
import { currentLiquidation } from '@/bot/futuresGrid/displayedLiquidation';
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

type StopContext = Pick<FuturesGridFormProps, 'order' | 'grid' | 'displayedPair'> & {
  side: StopSide;
  /** Fee rate as a fraction. Empty while loading. */
  fee: string;
};

/**
 * Current state of the bot, to validate the stop that the user enters. Except in `neutral`, prices are those that the user sees:
 * for coin-margined pairs, the inverse of the traded ones.
 */
const subjectOf = ({ order, grid, displayedPair, side, fee }: StopContext): StopSubject => {
  const bot = botWithProfit(order.id).read();
  // The same grid as `grid`, with its profit at the latest prices.
  const liveGrid = bot?.exchangeGridV4FuturesOrder;
  const isWaiting = grid.isConditionAndNotTriggered;
  const tradedPrice = latestPrice(order);
  const displayedPrice = parseRealPriceToDisplay(tradedPrice, displayedPair.precision, grid.mode) ?? '0';
  return {
    side,
    trend: grid.trendForUI,
    top: String(grid.highForUI),
    bottom: String(grid.lowForUI),
    isWaiting,
    // A waiting bot will start at its trigger price.
    currentPrice: isWaiting ? String(grid.conditionForUI) : displayedPrice,
    liquidation: currentLiquidation(grid),
    // Number of trades so far. `neutral` contains it again, as `trx`.
    trades: grid.trx_history,
    // Only used for grids without a trend, to calculate the profit at a take-profit. Contains traded prices.
    neutral: {
      top: grid.high,
      bottom: grid.low,
      count: grid.number,
      gridType: grid.gridType ?? '',
      mode: grid.mode,
      price: orNaN(tradedPrice),
      perGridVol: orNaN(toOptionalText(botData(order).per_volume)),
      invest: grid.quote_investment,
      fee,
      profit: liveGrid?.gridProfit ?? Number.NaN,
      trx: grid.trx_history,
    },
    profit: toStopProfit(liveGrid && profitSinceReinvesting(liveGrid)),
    bot,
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
