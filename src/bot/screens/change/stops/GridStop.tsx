import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { changeGridStop } from '@/bot/change/stops/spotGridStops';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import { convertFuturesGrid } from '@/bot/read/futuresGridRecord';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { botRangeText } from '@/bot/screens/components/rangeText';
import { currentStopDraft } from '@/bot/screens/components/stops/currentStopDraft';
import type { StopSide } from '@/bot/screens/components/stops/stopDraft';
import { toStopProfit } from '@/bot/screens/components/stops/stopProblem';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { latestPrice } from '@/market/ticker/latestPrice';
import { ProfitNow } from './ProfitNow';
import { StopForm } from './StopForm';

/** Sets, changes or removes a stop of a spot grid of the newest version. */
const GridStop = ({ order, side, onDone }: BotFormProps & { side: StopSide }) => {
  const st = useStr();
  const num = useNum();
  const symbol = useSymbolWithDefault(order.symbol);
  const grid = order.exchangeGridV5Order;
  if (!grid) return null;
  // The server sends stops of spot grids in the same fields as those of futures grids, so the record can be read as a futures grid.
  const initial = currentStopDraft(convertFuturesGrid(botData(order), order), side);
  const type = side === 'tp' ? ChangeTriggerPriceType.stopProfit : ChangeTriggerPriceType.stopLoss;
  /** Current state of the bot. A waiting bot starts at its trigger price, so stops are compared with that. */
  const subject = () => {
    const bot = botWithProfit(order.id).read();
    return {
      side,
      trend: grid.trend === GridFuturesTrend.short ? GridFuturesTrend.short : GridFuturesTrend.long,
      top: String(grid.high),
      bottom: String(grid.low),
      isWaiting: grid.isConditionAndNotTriggered,
      currentPrice: grid.isConditionAndNotTriggered ? String(grid.condition) : (latestPrice(order) ?? '0'),
      // Only neutral grids have stops after a number of trades.
      trades: 0,
      profit: toStopProfit(bot?.exchangeGridV5Order),
      bot,
    };
  };
  const rows = [
    currentPriceRow(order, symbol),
    { title: st('bot_stop_earned'), value: <ProfitNow id={order.id} /> },
    { title: st('bot_grid_confirm_range'), value: botRangeText(order, num, symbol, grid.low, grid.high) },
  ];
  return (
    <StopForm
      order={order}
      subject={subject}
      initial={initial}
      displayedPair={symbol}
      closesAtMarket
      rows={rows}
      onDone={onDone}
      // `problemNow` validates the stop again right before the request.
      onChange={(stop, successMessage, problemNow) =>
        // An omitted delay would leave the current one unchanged.
        changeGridStop(order, type, { ...stop, delay: stop.delay || '0' }, successMessage, problemNow)
      }
    />
  );
};
export default GridStop;
