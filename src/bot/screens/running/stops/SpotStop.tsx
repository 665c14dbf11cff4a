import { useEffect, useEffectEvent, useState } from 'react';
import { map } from 'rxjs';
import { useTranslators } from '@/base/texts/numbers';
import { $st as textNow } from '@/base/texts/translate';
import { GridFuturesTrend, OrderInnerStatus } from '@/base/trade/orderTypes';
import { botInWork, changeBot } from '@/bot/futuresGrid/changeBot';
import { latestPrice, useHasPrice } from '@/bot/futuresGrid/latestPrice';
import { calcGridStopPNL } from '@/bot/grid/adjust';
import { runningGridOf, type SpotGrid } from '@/bot/grid/outOfRange/adjustSpotGrid';
import { checkTakeProfitAndStopLostForRunningOrder } from '@/bot/grid/priceChecks';
import { isPositive } from '@/bot/isPositive';
import { useBusy } from '@/component/change/busy';
import { tellEnd } from '@/component/change/tellEnd';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isRecord } from '@/network/values';
import { changeOrderTriggerPrices } from '@/trade_api/bots/botActions';
import { ChangeTriggerPriceType, ConditionDirectionStatus } from '@/trade_api/botTerms';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { textOf } from '@/trade_api/orders/fields';
import { CurrentPrice } from '../pieces/CurrentPrice';
import { Figures } from '../pieces/Figures';
import { Matter } from '../pieces/Matter';
import { Notes } from '../pieces/Notes';
import type { BotFormProps } from '../pieces/openBotSheet';
import { rangeText } from '../pieces/rangeText';
import { DelayFields } from './DelayFields';
import { initialDelay, keepDelay } from './spotDelay';

const { triggerPrice, stopProfit, stopLoss } = ChangeTriggerPriceType;

const words = {
  [triggerPrice]: {
    title: 'running_trigger_title',
    button: 'running_trigger_button',
    note: 'running_trigger_note',
  },
  [stopProfit]: {
    title: 'running_stop_tp_title',
    button: 'running_stop_tp_button',
    note: 'running_stop_tp_note',
  },
  [stopLoss]: {
    title: 'running_stop_sl_title',
    button: 'running_stop_sl_button',
    note: 'running_stop_sl_note',
  },
} as const;

/** What the bot will have earned in all when it ends at a price; nothing where that can't be told. */
const resultAt = (order: ExchangeOrder, grid: SpotGrid, type: ChangeTriggerPriceType, price: string) => {
  const latest = latestPrice(order);
  if (order.innerStatus !== OrderInnerStatus.running || !latest || !isPositive(price)) return undefined;
  const isAhead =
    type === stopProfit
      ? new SafeDecimal(price).greaterThanOrEqualTo(latest)
      : type === stopLoss && new SafeDecimal(price).lessThanOrEqualTo(latest);
  if (!isAhead) return undefined;
  const data = isRecord(order.originOrderData.hm_order_data) ? order.originOrderData.hm_order_data : {};
  const range = { top: String(grid.high), bottom: String(grid.low), count: String(grid.number) };
  return calcGridStopPNL(
    { ...grid, ...range, gridType: grid.gridType ?? 'arithmetic', perVolume: textOf(data.per_volume) ?? 0 },
    price,
    latest,
  );
};

interface Props extends BotFormProps {
  type: ChangeTriggerPriceType;
}

/** Sets, moves or takes off a price at which a spot grid begins or ends. */
const StopForm = ({ order, grid, type, onDone }: Props & { grid: SpotGrid }) => {
  const { $st, $num } = useTranslators();
  const symbol = useSymbolWithDefault(order.symbol);
  const isBusy = useBusy(botInWork(order));
  const isPriced = useHasPrice(order);
  const set = { [triggerPrice]: grid.condition, [stopProfit]: grid.trailing, [stopLoss]: grid.stop }[type];
  const [price, setPrice] = useState(set ? new SafeDecimal(set).toFixed() : '');
  const [wait, setWait] = useState({ isDelayed: false, delay: '' });
  const oldest = order.exchangeGridV3Order;
  const canWait = oldest !== undefined && type !== triggerPrice;
  const readDelay = useEffectEvent(() => {
    if (oldest) void initialDelay(type, oldest).then(setWait);
  });
  // Once: what is typed since then stays.
  useEffect(() => readDelay(), []);

  const latest = latestPrice(order);
  const wrongSide = checkTakeProfitAndStopLostForRunningOrder({
    trend: GridFuturesTrend.long,
    currentPrice: latest,
    takeProfit: type === stopProfit ? price : undefined,
    stopLoss: type === stopLoss ? price : undefined,
  });
  const isMissing = canWait && wait.isDelayed && !isPositive(wait.delay);
  const problem =
    price === '' ? undefined : (wrongSide ?? (isMissing ? $st('running_stop_delay_missing') : undefined));
  const result = resultAt(order, grid, type, price);
  const coin = symbol.quoteDisplay;

  const send = async (triggerPrices: string, done: string) => {
    const isRising = new SafeDecimal(triggerPrices).greaterThan(latestPrice(order) ?? 0);
    const { end } = await changeBot(
      order,
      type,
      { triggerPrices, ...wait },
      (chosen, { send: post }) =>
        post((once) =>
          changeOrderTriggerPrices(
            {
              orderId: order.id,
              orderType: order.orderType,
              priceType: type,
              triggerPrices: chosen.triggerPrices,
              direction: isRising ? ConditionDirectionStatus.UP : ConditionDirectionStatus.DOWN,
              stopDelay: canWait ? (chosen.isDelayed && chosen.delay) || '0' : undefined,
            },
            once,
          ).pipe(map(() => ({}))),
        ),
      tellEnd(done),
    );
    if (end !== 'accepted') return;
    if (canWait && type === stopLoss && triggerPrices) keepDelay(wait);
    onDone();
  };
  return (
    <SheetFrame
      title={$st(words[type].title)}
      onClose={onDone}
      actions={[
        ...(set && type !== triggerPrice
          ? [
              {
                text: $st('running_stop_remove'),
                onPress: () => void send('', textNow('running_stop_removed')),
                disabled: isBusy,
              },
            ]
          : []),
        {
          text: $st(words[type].button),
          onPress: () => void send(price, textNow('running_stop_set')),
          loading: isBusy,
          disabled: !isPositive(price) || problem !== undefined || !isPriced,
        },
      ]}
    >
      <Matter>
        <TradeInputV2
          label={$st('running_stop_price')}
          value={price}
          onTextChanged={setPrice}
          precision={symbol.precision}
          suffix={coin}
          isWrong={problem !== undefined}
        />
        <Notes notes={[problem !== undefined && { text: problem, isWarning: true }]} />
        {canWait && <DelayFields {...wait} onChange={setWait} />}
        <Figures
          rows={[
            {
              title: $st('grid_current_price'),
              value: <CurrentPrice base={order.base} quote={order.quote} shown={symbol} />,
            },
            {
              title: $st('running_range'),
              value: rangeText($num, symbol, grid.low, grid.high),
            },
            ...(type === triggerPrice
              ? []
              : [
                  {
                    title: $st('running_stop_result'),
                    explanation: $st('running_stop_result_text'),
                    value:
                      result === undefined
                        ? undefined
                        : `${$num(result, { precision: 2, sign: 'always', coin })} (${$num(new SafeDecimal(result).div(grid.totalCost || 1), { style: 'percent', precision: 2, sign: 'always' })})`,
                    tone: Number(result) > 0 ? ('rise' as const) : ('fall' as const),
                  },
                ]),
          ]}
        />
        <Notes notes={[{ text: $st(words[type].note) }]} />
      </Matter>
    </SheetFrame>
  );
};

const SpotStop = (props: Props) => {
  const grid = runningGridOf(props.order);
  return grid && <StopForm {...props} grid={grid} />;
};
export default SpotStop;
