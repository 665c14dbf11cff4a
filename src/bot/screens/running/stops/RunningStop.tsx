/*
 * Connects the form for a futures grid's take profit or stop loss to the running bot. It gives the
 * form a draft of the present stop, figures to display and a way to read the bot's live state.
 * What the form hands back goes to `changeStop`, whether it sets, moves or removes the stop. An
 * accepted change closes the sheet, and any other end leaves it open.
 */
import { useTranslators } from '@/base/texts/numbers';
import { $st as textNow } from '@/base/texts/translate';
import { botInWork } from '@/bot/change/changeBot';
import { latestPrice, useHasPrice } from '@/bot/latestPrice';
import { shownLiquidation } from '@/bot/futuresGrid/position/shownLiquidation';
import { changeStop, type StopResult } from '@/bot/futuresGrid/stops/stops';
import { useBusy } from '@/component/change/busy';
import { tellEnd } from '@/component/change/tellEnd';
import { parseRealPriceToDisplay } from '@/market/coinMargined/inputPrice';
import { ChangeTriggerPriceType } from '@/trade_api/botTerms';
import { valuedBot } from '@/trade_api/live/valuedBots';
import { CurrentPrice } from '../pieces/CurrentPrice';
import type { FuturesGridFormProps } from '../pieces/openBotSheet';
import { ProfitNow } from '../pieces/ProfitNow';
import { useLiquidationRows } from '../pieces/useLiquidationRows';
import { rangeText } from '../pieces/rangeText';
import { draftOf } from './draftOf';
import { GridFuturesTPSLSetContainer } from './GridFuturesTPSLSetContainer';
import { profitOf, type StopSide } from './stopDraft';

/** Sets, moves or takes off a stop of a running futures grid. */
const RunningStop = ({ order, grid, shown, onDone, side }: FuturesGridFormProps & { side: StopSide }) => {
  const { $st, $num } = useTranslators();
  const isBusy = useBusy(botInWork(order));
  // Until a price has arrived, the form is passed as busy, because `subject` would otherwise have
  // to use '0' as the current price of a grid that is already running.
  const isPriced = useHasPrice(order);
  const liquidation = useLiquidationRows({ grid, shown });
  const initial = draftOf(grid, side);
  // Either field being filled counts as a stop, and only then is the form given `onReset`.
  const hasStop = initial.level.value !== '' || initial.high.value !== '';
  const name = side === 'tp' ? ChangeTriggerPriceType.stopProfit : ChangeTriggerPriceType.stopLoss;
  // This is a function and not a value, so that the price and the profit are those of the moment
  // it is called, not those of the last render.
  const subject = () => {
    const valued = valuedBot(order.id).read()?.exchangeGridV4FuturesOrder;
    // A grid that still waits for its trigger is judged from the trigger price, as it will start
    // there. With a trigger of 100 and a market at 90, `currentPrice` is '100'. Once the grid has
    // been triggered, it is the latest price, converted for display according to the grid's mode.
    return {
      side,
      trend: grid.trendForUI,
      top: String(grid.highForUI),
      bottom: String(grid.lowForUI),
      isWaiting: grid.isConditionAndNotTriggered,
      currentPrice: grid.isConditionAndNotTriggered
        ? String(grid.conditionForUI)
        : (parseRealPriceToDisplay(latestPrice(order), shown.precision, grid.mode) ?? '0'),
      liquidation: shownLiquidation(
        grid,
        grid.estimate_liquidation_price_up,
        grid.estimate_liquidation_price_down,
      ),
      trades: grid.trx_history,
      profit: profitOf(valued),
    };
  };
  // Setting and removing share this path: a removal is a stop with an empty price that keeps the
  // kind of the present one. Only the message at the end differs.
  const send = async (stop: StopResult, done: string) => {
    const { end } = await changeStop(order, name, stop, tellEnd(done));
    if (end === 'accepted') onDone();
  };
  return (
    <GridFuturesTPSLSetContainer
      subject={subject}
      initial={initial}
      shown={shown}
      coin={order.quote}
      isBusy={isBusy || !isPriced}
      offersDollars={order.quote !== 'USDT'}
      rows={[
        {
          title: $st('running_range'),
          value: rangeText($num, shown, grid.lowForUI, grid.highForUI),
        },
        {
          title: $st('grid_current_price'),
          value: <CurrentPrice base={order.base} quote={order.quote} shown={shown} mode={grid.mode} />,
        },
        { title: $st('bot_stop_earned'), value: <ProfitNow id={order.id} /> },
        ...liquidation,
      ]}
      onEnterBack={(stop) => void send(stop, textNow('running_stop_set'))}
      onCancel={onDone}
      onReset={
        hasStop
          ? () => void send({ stop_type: initial.kind, price: '' }, textNow('running_stop_removed'))
          : undefined
      }
    />
  );
};
export default RunningStop;
