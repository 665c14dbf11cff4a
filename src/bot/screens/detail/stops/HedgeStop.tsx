/*
 * Fills the shared stop form for a hedge grid, or for one of the two grids in it. `partOf` picks
 * the object whose range and present stop are used, `draftOf` turns it into the initial input, and
 * `subject` gathers current figures whenever the form calls it. Both setting and removing a stop
 * go through `change`, which closes the sheet only after the request was accepted.
 */
import { useTranslators } from '@/base/texts/numbers';
import { $st as textNow } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { liquidationText } from '@/bot/card/faces/futuresGridFigures';
import { dataOf } from '@/bot/card/life';
import { botInWork } from '@/bot/change/changeBot';
import { latestPrice, useHasPrice } from '@/bot/latestPrice';
import { shownLiquidation } from '@/bot/futuresGrid/position/shownLiquidation';
import { changeHedgeStop, type HedgePart } from '@/bot/futuresGrid/stops/hedgeStop';
import type { StopResult } from '@/bot/futuresGrid/stops/stops';
import { useBusy } from '@/component/change/busy';
import { tellEnd } from '@/component/change/tellEnd';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { valuedBot } from '@/trade_api/live/valuedBots';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { convertFuturesGrid } from '@/trade_api/orders/kinds/futuresGrids';
import { CurrentPrice } from '../../running/pieces/CurrentPrice';
import type { BotFormProps } from '../../running/pieces/openBotSheet';
import { ProfitNow } from '../../running/pieces/ProfitNow';
import { rangeText } from '../../running/pieces/rangeText';
import { draftOf } from '../../running/stops/draftOf';
import { GridFuturesTPSLSetContainer } from '../../running/stops/GridFuturesTPSLSetContainer';
import { profitOf, type StopSide } from '../../running/stops/stopDraft';
import { legNames } from '../../create/hedgeGrid/hedgeRequest';

/** The whole bot has the same fields as each of its grids, and gains as a rising one does. */
const partOf = (bot: ExchangeOrder, of: HedgePart) =>
  of === 'all' ? convertFuturesGrid(dataOf(bot), bot) : bot.exchangeGridV4FuturesHedgeGridOrder?.[of];

/** In seconds: how long a hedge can wait before it ends. */
const delays = { least: 5, most: 30 };

interface Props extends BotFormProps {
  side: StopSide;
  /**
   * Either 'all' for the whole bot, or 'long' or 'short', which are also the keys of the grids in
   * the hedge order.
   */
  of: HedgePart;
}

/** Sets, moves or takes off a stop of a hedge grid, or of one of its two grids. */
const HedgeStop = ({ order, side, of, onDone }: Props) => {
  const { $st, $num } = useTranslators();
  const symbol = useSymbolWithDefault(order.symbol);
  const isBusy = useBusy(botInWork(order));
  const isPriced = useHasPrice(order);
  const part = partOf(order, of);
  // A bot without the requested grid has no stop to edit. The hooks have to run before this
  // return.
  if (!part) return null;
  const initial = draftOf(part, side);
  const hedge = order.exchangeGridV4FuturesHedgeGridOrder;
  // The grids that the form describes in its rows. Entries can be undefined, and the rows skip
  // those.
  const parts = of === 'all' ? [hedge?.long, hedge?.short] : [hedge?.[of]];
  // A function instead of an object, so that each call reads the latest price and profit rather
  // than those of the last render.
  const subject = () => {
    const valued = valuedBot(order.id).read()?.exchangeGridV4FuturesHedgeGridOrder;
    const gain = of === 'all' ? valued : valued?.[of];
    // A grid that still waits for its trigger is measured from the trigger price: with a condition
    // of 100 and a market price of 90, `currentPrice` is '100'. The whole bot counts as long,
    // matching `partOf`, but its stop may lie on either side of the price.
    return {
      side,
      trend: of === 'short' ? GridFuturesTrend.short : GridFuturesTrend.long,
      top: String(part.high),
      bottom: String(part.low),
      isWaiting: part.isConditionAndNotTriggered,
      currentPrice: part.isConditionAndNotTriggered ? String(part.condition) : (latestPrice(order) ?? '0'),
      // Both grids stand on the same money, and each is liquidated on its own side.
      liquidation:
        of === 'all'
          ? undefined
          : shownLiquidation(part, part.estimate_liquidation_price_up, part.estimate_liquidation_price_down),
      trades: 0,
      delays,
      isEitherSide: of === 'all',
      profit: profitOf(gain),
    };
  };
  const change = async (stop: StopResult, done: string) => {
    const { end } = await changeHedgeStop(order, { side, of }, stop, tellEnd(done));
    // After any other end the sheet stays open, so the user can try again without entering the
    // stop anew.
    if (end === 'accepted') onDone();
  };
  // The form counts as busy until the bot has a price, since `subject` would otherwise fall back
  // to a price of '0'. Resetting is offered only if a stop is already set, and sends its kind with
  // an empty price.
  return (
    <GridFuturesTPSLSetContainer
      subject={subject}
      initial={initial}
      shown={symbol}
      coin={order.quote}
      isBusy={isBusy || !isPriced}
      rows={[
        {
          title: $st('grid_current_price'),
          value: <CurrentPrice base={order.base} quote={order.quote} shown={symbol} />,
        },
        { title: $st('bot_stop_earned'), value: <ProfitNow id={order.id} of={of} /> },
        {
          title: $st('bot_card_liquidation'),
          value: parts.flatMap((grid) => (grid?.isRunning ? [liquidationText(grid)] : [])).join(' / '),
        },
        ...parts.flatMap((grid) =>
          grid
            ? [
                {
                  title: $st(legNames[grid.trend === 'short' ? 'short' : 'long']),
                  value: rangeText($num, symbol, grid.low, grid.high),
                },
              ]
            : [],
        ),
      ]}
      onEnterBack={(stop) => void change(stop, textNow('running_stop_set'))}
      onCancel={onDone}
      onReset={
        initial.level.value
          ? () => void change({ stop_type: initial.kind, price: '' }, textNow('running_stop_removed'))
          : undefined
      }
    />
  );
};
export default HedgeStop;
