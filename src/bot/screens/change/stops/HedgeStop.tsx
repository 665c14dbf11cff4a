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
import { convertFuturesGrid, type FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { botRangeText } from '@/bot/screens/components/rangeText';
import { currentStopDraft } from '@/bot/screens/components/stops/currentStopDraft';
import type { StopSide } from '@/bot/screens/components/stops/stopDraft';
import { type StopSubject, toStopProfit } from '@/bot/screens/components/stops/stopProblem';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { reportOutcome } from '@/change/reportOutcome';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { priceFormat } from '@/market/pair/priceFormat';
import { latestPrice } from '@/market/ticker/latestPrice';
import { ProfitNow } from './ProfitNow';
import { StopForm } from './StopForm';

// A hedge is a bot with a long and a short grid. It has a take-profit and a stop-loss for the whole bot, and for each grid.

interface HedgeStopProps {
  /** Take-profit or stop-loss. */
  stop: StopSide;
  /** The grid that the stop closes, or "all" for the whole hedge. */
  part: HedgePart;
}

/** Record that contains the stop. The server describes the whole hedge with the fields of a single long grid. */
const recordOf = (bot: ExchangeOrder, part: HedgePart) =>
  part === 'all' ? convertFuturesGrid(botData(bot), bot) : bot.exchangeGridV4FuturesHedgeGridOrder?.[part];

/** The grids that the stop closes, running or not. */
const gridsOf = ({ exchangeGridV4FuturesHedgeGridOrder: hedge }: ExchangeOrder, part: HedgePart) =>
  (part === 'all' ? [hedge?.long, hedge?.short] : [hedge?.[part]]).filter((grid) => grid !== undefined);

/** Undefined with two running grids: these share their margin, and each has its own liquidation price. */
const liquidationOf = (order: ExchangeOrder, part: HedgePart) => {
  const [runningGrid, otherRunningGrid] = gridsOf(order, part).filter(({ isRunning }) => isRunning);
  return runningGrid && !otherRunningGrid ? currentLiquidation(runningGrid) : undefined;
};

/** Profit so far of what the stop closes. */
const currentProfitOf = (liveBot: ExchangeOrder | undefined, part: HedgePart) => {
  const hedge = liveBot?.exchangeGridV4FuturesHedgeGridOrder;
  return toStopProfit(part === 'all' ? hedge : hedge?.[part]);
};

/** Current state of the bot, to validate the stop that the user enters. */
const subjectOf = (
  order: ExchangeOrder,
  record: FuturesGridOrder,
  { stop, part }: HedgeStopProps,
): StopSubject => {
  // The same bot as `order`, but with the profit at the latest price.
  const liveBot = botWithProfit(order.id).read();
  const isWaiting = record.isConditionAndNotTriggered;
  const triggerPrice = String(record.condition);
  return {
    side: stop,
    trend: part === 'short' ? GridFuturesTrend.short : GridFuturesTrend.long,
    top: String(record.high),
    bottom: String(record.low),
    isWaiting,
    // 0 stands for an unknown price.
    currentPrice: isWaiting ? triggerPrice : (latestPrice(order) ?? '0'),
    liquidation: liquidationOf(order, part),
    // Only neutral grids have stops after a number of trades.
    trades: 0,
    delays: hedgeStopDelays,
    // A hedge can profit from both directions, so its stop may be above or below the price.
    isEitherSide: part === 'all',
    profit: currentProfitOf(liveBot, part),
    bot: liveBot,
  };
};

/** Sets, changes or removes a stop of a hedge. */
const HedgeStop = ({ order, stop, part, onDone }: BotFormProps & HedgeStopProps) => {
  const st = useStr();
  const num = useNum();
  const symbol = useSymbolWithDefault(order.symbol);
  const record = recordOf(order, part);
  if (!record) return null;
  // Another device or a stop can have closed the grid while the sheet is open.
  if (part !== 'all' && !isSideRunning(order, part))
    return (
      <SheetFrame title={st(hedgeSideNames[part])} actions={[{ text: st('got_it_title'), onPress: onDone }]}>
        {st('hedge_stop_side_ended')}
      </SheetFrame>
    );
  const stopName = stop === 'tp' ? ChangeTriggerPriceType.stopProfit : ChangeTriggerPriceType.stopLoss;
  const grids = gridsOf(order, part);
  const entryPrice = record.position_open_price_for_ui;
  const entryRow = part !== 'all' &&
    Number(entryPrice) > 0 && {
      title: st('bot_card_entry'),
      value: num(entryPrice, { ...priceFormat(symbol), coin: symbol.quoteDisplay }),
    };
  /** The price ranges of the long and the short grid. */
  const rangeRows = grids.map((grid) => ({
    title: st(hedgeSideNames[grid.trend === 'short' ? 'short' : 'long']),
    value: grid.isRunning ? botRangeText(order, num, symbol, grid.low, grid.high) : st('bot_detail_ended'),
  }));
  return (
    <StopForm
      order={order}
      subject={() => subjectOf(order, record, { stop, part })}
      initial={currentStopDraft(record, stop)}
      part={
        part === 'all'
          ? { of: part, name: st('bot_detail_whole_bot') }
          : { of: part, name: st(hedgeSideNames[part]), note: st('hedge_stop_side_note') }
      }
      displayedPair={symbol}
      closesAtMarket
      rows={[
        currentPriceRow(order, symbol),
        { title: st('bot_stop_earned'), value: <ProfitNow id={order.id} part={part} /> },
        ...(entryRow ? [entryRow] : []),
        {
          title: st('bot_card_liquidation'),
          value: grids.flatMap((grid) => (grid.isRunning ? [compactLiquidationText(grid)] : [])).join(' / '),
        },
        ...rangeRows,
      ]}
      onDone={onDone}
      // `done` is the message after the change was accepted. `problemNow` validates the stop again right before the request.
      onChange={(newStop, done, problemNow) =>
        changeHedgeStop(order, { name: stopName, part }, newStop, problemNow, reportOutcome(done))
      }
    />
  );
};
export default HedgeStop;
