import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { changeHedgeStop, type HedgePart, isSideRunning } from '@/bot/change/stops/hedgeStops';
import { currentLiquidation } from '@/bot/futuresGrid/displayedLiquidation';
import { hedgeSideNames } from '@/bot/futuresGrid/hedge/sides';
import { hedgeStopDelays } from '@/bot/futuresGrid/hedge/stopDelays';
import { compactLiquidationText } from '@/bot/futuresGrid/liquidationText';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { convertFuturesGrid } from '@/bot/read/futuresGridRecord';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { botRangeText } from '@/bot/screens/components/rangeText';
import { currentStopDraft } from '@/bot/screens/components/stops/currentStopDraft';
import type { StopSide } from '@/bot/screens/components/stops/stopDraft';
import { toStopProfit } from '@/bot/screens/components/stops/stopProblem';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { reportOutcome } from '@/change/reportOutcome';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { priceFormat } from '@/market/pair/priceFormat';
import { latestPrice } from '@/market/ticker/latestPrice';
import { ProfitNow } from './ProfitNow';
import { StopForm } from './StopForm';

/** The grid record that contains the stop. The server describes the whole hedge with the fields of a single long grid. */
const recordOf = (bot: ExchangeOrder, part: HedgePart) =>
  part === 'all' ? convertFuturesGrid(botData(bot), bot) : bot.exchangeGridV4FuturesHedgeGridOrder?.[part];

interface Props extends BotFormProps {
  /** Take-profit or stop-loss. Called `stop` below, as the sides of a hedge are its long and its short grid. */
  side: StopSide;
  /** The grid that the stop closes, or "all" for the whole hedge. */
  of: HedgePart;
}

/** Sets, changes or removes a stop of a hedge (a bot with a long and a short grid), or of one of its grids. */
const HedgeStop = ({ order, side: stop, of: closedPart, onDone }: Props) => {
  const st = useStr();
  const num = useNum();
  const symbol = useSymbolWithDefault(order.symbol);
  const record = recordOf(order, closedPart);
  if (!record) return null;
  // Another device or a stop can have closed the grid while the sheet is open.
  if (closedPart !== 'all' && !isSideRunning(order, closedPart))
    return (
      <SheetFrame
        title={st(hedgeSideNames[closedPart])}
        actions={[{ text: st('got_it_title'), onPress: onDone }]}
      >
        {st('hedge_stop_side_ended')}
      </SheetFrame>
    );
  const stopName = stop === 'tp' ? ChangeTriggerPriceType.stopProfit : ChangeTriggerPriceType.stopLoss;
  const initial = currentStopDraft(record, stop);
  const hedge = order.exchangeGridV4FuturesHedgeGridOrder;
  const grids = closedPart === 'all' ? [hedge?.long, hedge?.short] : [hedge?.[closedPart]];
  const [runningGrid, otherRunningGrid] = grids.filter((grid) => grid?.isRunning);
  /** The data by which stops are validated. Read anew each time: on each change, and before the request. */
  const subject = () => {
    const bot = botWithProfit(order.id).read();
    const liveHedge = bot?.exchangeGridV4FuturesHedgeGridOrder;
    const profitRecord = closedPart === 'all' ? liveHedge : liveHedge?.[closedPart];
    return {
      side: stop,
      trend: closedPart === 'short' ? GridFuturesTrend.short : GridFuturesTrend.long,
      top: String(record.high),
      bottom: String(record.low),
      isWaiting: record.isConditionAndNotTriggered,
      // Before the start, stops are compared with the trigger price, which is in `condition`. 0 stands for an unknown price.
      currentPrice: record.isConditionAndNotTriggered
        ? String(record.condition)
        : (latestPrice(order) ?? '0'),
      // Two running grids share their margin, and each has its own liquidation price.
      liquidation: runningGrid && !otherRunningGrid ? currentLiquidation(runningGrid) : undefined,
      // Only neutral grids have stops after a number of trades.
      trades: 0,
      delays: hedgeStopDelays,
      // A hedge can profit from both directions, so its stop may be above or below the price.
      isEitherSide: closedPart === 'all',
      profit: toStopProfit(profitRecord),
      bot,
    };
  };
  const entryPrice = record.position_open_price_for_ui;
  const entryRow = closedPart !== 'all' &&
    Number(entryPrice) > 0 && {
      title: st('bot_card_entry'),
      value: num(entryPrice, { ...priceFormat(symbol), coin: symbol.quoteDisplay }),
    };
  /** The price ranges of the long and the short grid. */
  const rangeRows = grids
    .filter((grid) => grid !== undefined)
    .map((grid) => ({
      title: st(hedgeSideNames[grid.trend === 'short' ? 'short' : 'long']),
      value: grid.isRunning ? botRangeText(order, num, symbol, grid.low, grid.high) : st('bot_detail_ended'),
    }));
  return (
    <StopForm
      order={order}
      subject={subject}
      initial={initial}
      part={
        closedPart === 'all'
          ? { of: closedPart, name: st('bot_detail_whole_bot') }
          : { of: closedPart, name: st(hedgeSideNames[closedPart]), note: st('hedge_stop_side_note') }
      }
      displayedPair={symbol}
      closesAtMarket
      rows={[
        currentPriceRow(order, symbol),
        { title: st('bot_stop_earned'), value: <ProfitNow id={order.id} of={closedPart} /> },
        ...(entryRow ? [entryRow] : []),
        {
          title: st('bot_card_liquidation'),
          value: grids.flatMap((grid) => (grid?.isRunning ? [compactLiquidationText(grid)] : [])).join(' / '),
        },
        ...rangeRows,
      ]}
      onDone={onDone}
      // `done` is the message after the change was accepted. `problemNow` validates the stop again right before the request.
      onChange={(newStop, done, problemNow) =>
        changeHedgeStop(order, { name: stopName, part: closedPart }, newStop, problemNow, reportOutcome(done))
      }
    />
  );
};
export default HedgeStop;
