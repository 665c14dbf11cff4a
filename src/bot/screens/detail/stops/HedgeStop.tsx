import { useTranslators } from '@/base/texts/numbers';
import { $st as textNow } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { dataOf } from '@/bot/card/life';
import { botInWork, changeBot, postChange } from '@/bot/change/changeBot';
import { latestPrice, useHasPrice } from '@/bot/latestPrice';
import { shownLiquidation } from '@/bot/futuresGrid/position/shownLiquidation';
import { stopEntry, type StopResult } from '@/bot/futuresGrid/stops/stops';
import { useBusy } from '@/component/change/busy';
import { tellEnd } from '@/component/change/tellEnd';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { ChangeTriggerPriceType } from '@/trade_api/botTerms';
import { valuedBot } from '@/trade_api/live/valuedBots';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { convertFuturesGrid } from '@/trade_api/orders/kinds/futuresGrids';
import { CurrentPrice } from '../../running/pieces/CurrentPrice';
import type { BotFormProps } from '../../running/pieces/openBotSheet';
import { rangeText } from '../../running/pieces/rangeText';
import { draftOf } from '../../running/stops/draftOf';
import { GridFuturesTPSLSetContainer } from '../../running/stops/GridFuturesTPSLSetContainer';
import type { StopSide } from '../../running/stops/stopDraft';
import { legNames } from '../../create/hedgeGrid/hedgeRequest';
import type { HedgePart } from './openers';

/** The whole bot has the same fields as each of its grids, and gains as a rising one does. */
const partOf = (bot: ExchangeOrder, of: HedgePart) =>
  of === 'all' ? convertFuturesGrid(dataOf(bot), bot) : bot.exchangeGridV4FuturesHedgeGridOrder?.[of];

const send = (bot: ExchangeOrder, side: StopSide, of: HedgePart, stop: StopResult, done: string) => {
  const name = side === 'tp' ? ChangeTriggerPriceType.stopProfit : ChangeTriggerPriceType.stopLoss;
  const trend = of === 'short' ? GridFuturesTrend.short : GridFuturesTrend.long;
  const entry = {
    ...stopEntry(name, stop, { ...bot, trend }),
    trend: of,
    direction: Number(stop.direction ?? 1),
  };
  return changeBot(
    bot,
    `${name}/${of}`,
    entry,
    (chosen, tools) => tools.send((once) => postChange(bot, 'trigger_price', { list: [chosen] }, once)),
    tellEnd(done),
  );
};

interface Props extends BotFormProps {
  side: StopSide;
  of: HedgePart;
}

/** Sets, moves or takes off a stop of a hedge grid, or of one of its two grids. */
const HedgeStop = ({ order, side, of, onDone }: Props) => {
  const { $st, $num } = useTranslators();
  const symbol = useSymbolWithDefault(order.symbol);
  const isBusy = useBusy(botInWork(order));
  const isPriced = useHasPrice(order);
  const part = partOf(order, of);
  if (!part) return null;
  const initial = draftOf(part, side);
  const hedge = order.exchangeGridV4FuturesHedgeGridOrder;
  const parts = of === 'all' ? [hedge?.long, hedge?.short] : [hedge?.[of]];
  const subject = () => {
    const valued = valuedBot(order.id).read()?.exchangeGridV4FuturesHedgeGridOrder;
    const gain = of === 'all' ? valued : valued?.[of];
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
      profit: gain && {
        amount: new SafeDecimal(gain.totalProfit).toFixed(),
        ratio: new SafeDecimal(gain.totalProfitPercent).div(100).toFixed(),
      },
    };
  };
  const change = async (stop: StopResult, done: string) => {
    const { end } = await send(order, side, of, stop, done);
    if (end === 'accepted') onDone();
  };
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
