/*
 * Renders the form for one of three prices of a spot grid: its trigger, its take profit or its
 * stop loss. The grid is picked from the order first, as the form's fields start from it. Each
 * typed price is tested against the market, or against the trigger if the grid still waits, and
 * for a stop the expected result is worked out. Saving and removing both go through
 * `changeSetting`, which is also given a test of whether the order already has the chosen price.
 * The form closes only after acceptance.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { useTranslators } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, OrderInnerStatus } from '@/base/trade/orderTypes';
import { dataOf } from '@/bot/card/life';
import { changeSetting } from '@/bot/change/changeSetting';
import { botInWork } from '@/bot/change/changeBot';
import { directionTo, latestPrice, useLatestPrice } from '@/bot/latestPrice';
import { calcGridStopPNL } from '@/bot/grid/adjust';
import { runningGridOf } from '@/bot/grid/outOfRange/adjustSpotGrid';
import { checkTakeProfitAndStopLostForRunningOrder } from '@/bot/grid/priceChecks';
import { isPositive } from '@/bot/isPositive';
import { useBusy } from '@/component/change/busy';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { changeOrderTriggerPrices } from '@/trade_api/bots/botActions';
import { ChangeTriggerPriceType } from '@/trade_api/botTerms';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { textOf } from '@/trade_api/orders/fields';
import type { GridOrder } from '@/trade_api/orders/kinds/spotGrids';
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

/** The grid that a stop ends. Of one that borrows, only what is its own counts. */
const stoppedGridOf = (order: ExchangeOrder): GridOrder | undefined => {
  // The first of these that exists wins, and `runningGridOf` is asked only if there is none.
  const lent =
    order.exchangeLoanGridOrder ?? order.exchangeLeverageGridOrder ?? order.exchangeLeverageShortGridOrder;
  // A copy is made with the two amounts replaced, so the order itself stays unchanged. The other
  // fields, including the prices of the stops, are those of the borrowing grid.
  return lent
    ? { ...lent, baseAmount: lent.latestBaseAmount, quoteAmount: lent.latestQuoteAmount }
    : runningGridOf(order);
};

/** 0 where there is none. */
const setPrice = ({ condition, trailing, stop }: GridOrder, type: ChangeTriggerPriceType) =>
  ({ [triggerPrice]: condition, [stopProfit]: trailing, [stopLoss]: stop })[type];

const isShort = ({ trend }: GridOrder) => trend === GridFuturesTrend.short;

/** What the bot will have earned in all when it ends at a price; nothing where that can't be told. */
const resultAt = (
  order: ExchangeOrder,
  grid: GridOrder,
  type: ChangeTriggerPriceType,
  price: string,
  latest?: string,
) => {
  // The result is told only for a running bot with a known market price and a positive stop price,
  // which also covers an empty field.
  if (order.innerStatus !== OrderInnerStatus.running || !latest || !isPositive(price)) return undefined;
  // What a grid has cost in coins can't be told in dollars.
  if (type === triggerPrice || grid.earnCoin === order.base || grid.isConditionAndNotTriggered)
    return undefined;
  // A price is ahead if the market has yet to reach it. A take profit of a short grid and a stop
  // loss of a long one lie below the market; the other two lie above. With the market at 100, a
  // long grid's stop loss of 90 is ahead, while one of 110 is not and gets no result. A price
  // equal to the market counts as ahead.
  const isAhead =
    (type === stopProfit) === isShort(grid)
      ? new SafeDecimal(price).lessThanOrEqualTo(latest)
      : new SafeDecimal(price).greaterThanOrEqualTo(latest);
  if (!isAhead) return undefined;
  const range = { top: String(grid.high), bottom: String(grid.low), count: String(grid.number) };
  // `range` is spread after the grid so that its values win over fields of the same name. A grid
  // without a type is calculated as arithmetic.
  return calcGridStopPNL(
    {
      ...grid,
      ...range,
      gridType: grid.gridType ?? 'arithmetic',
      perVolume: textOf(dataOf(order).per_volume) ?? 0,
    },
    price,
    latest,
  );
};

/** Why the bot would end at once: a stop has been passed where it is, or where it is to begin. */
const problemAt = (grid: GridOrder, type: ChangeTriggerPriceType, price: string, latest: string) => {
  const waits = grid.isConditionAndNotTriggered;
  // When the trigger itself is being edited, the typed price is where the grid would begin;
  // otherwise it is the trigger already set.
  const beginning = type === triggerPrice ? price : grid.condition;
  // Editing one stop tests only that stop. Editing the trigger tests both existing stops, because
  // moving the start can put either on the wrong side. For a waiting grid with a trigger of 100
  // and a market at 90, a new take profit of 95 is compared with 100, not 90.
  const wrong = checkTakeProfitAndStopLostForRunningOrder({
    trend: isShort(grid) ? GridFuturesTrend.short : GridFuturesTrend.long,
    currentPrice: waits ? beginning : latest,
    takeProfit: type === stopProfit ? price : type === triggerPrice ? grid.trailing : undefined,
    stopLoss: type === stopLoss ? price : type === triggerPrice ? grid.stop : undefined,
  });
  // For a waiting grid, any text from the check is replaced by the one saying that the bot would
  // end at once.
  return wrong && waits ? $st('running_ends_at_once') : wrong;
};

interface Props extends BotFormProps {
  type: ChangeTriggerPriceType;
}

/** Sets, moves or takes off a price at which a spot grid begins or ends. */
const StopForm = ({ order, grid, type, onDone }: Props & { grid: GridOrder }) => {
  const { $st: st, $num } = useTranslators();
  const symbol = useSymbolWithDefault(order.symbol);
  const isBusy = useBusy(botInWork(order));
  const latest = useLatestPrice(order);
  const set = setPrice(grid, type);
  // A price of 0 means none is set, so the field starts empty. This is only the initial state:
  // later updates of the order don't overwrite what the user types.
  const [price, onPrice] = useState(set ? new SafeDecimal(set).toFixed() : '');
  const [wait, setWait] = useState({ isDelayed: false, delay: '' });
  const oldest = order.exchangeGridV3Order;
  // Only orders with an `exchangeGridV3Order` can delay a stop, and a trigger price has no delay.
  // This decides both whether the fields appear and whether a delay is sent.
  const canWait = oldest !== undefined && type !== triggerPrice;
  const readDelay = useEffectEvent(() => {
    if (oldest) void initialDelay(type, oldest).then(setWait);
  });
  // Once: what is typed since then stays.
  useEffect(() => readDelay(), []);

  // Without a market price nothing is judged here, but the button is disabled in that case too.
  const wrongSide = latest ? problemAt(grid, type, price, latest) : undefined;
  const isMissing = canWait && wait.isDelayed && !isPositive(wait.delay);
  // An empty field is not reported as a problem, though the button stays disabled. A price on the
  // wrong side is reported before a missing delay.
  const problem =
    price === '' ? undefined : (wrongSide ?? (isMissing ? st('running_stop_delay_missing') : undefined));
  // The row below also shows this as a share of the grid's total cost: 5 earned on a cost of 200
  // is 0.025, or 2.5 percent. A cost of 0 is replaced by 1 to avoid dividing by zero.
  const result = resultAt(order, grid, type, price, latest);
  const coin = symbol.quoteDisplay;

  // An empty `triggerPrices` stands for removing the stop.
  const send = async (triggerPrices: string, done: string) => {
    // The price is read again at the time of sending, as the rendered one may be older.
    const direction = directionTo(triggerPrices, latestPrice(order) ?? '0');
    const { end } = await changeSetting(order, {
      what: type,
      choice: { triggerPrices, ...wait },
      // The request is built from `chosen`, not from the form's state. A stop that can wait always
      // sends a delay: '30' if the delay is on and 30 was typed, but '0' if it is off, even when a
      // number is still in the field. Where no delay is possible, `undefined` is sent.
      send: (chosen, once) =>
        changeOrderTriggerPrices(
          {
            orderId: order.id,
            orderType: order.orderType,
            priceType: type,
            triggerPrices: chosen.triggerPrices,
            direction,
            stopDelay: canWait ? (chosen.isDelayed && chosen.delay) || '0' : undefined,
          },
          once,
        ),
      // The updated order goes through `stoppedGridOf` again, so the price is looked up in the
      // same kind of grid as the form used. Prices are compared as decimals, not as text.
      isSo: (now, chosen) => {
        const changed = stoppedGridOf(now);
        return changed !== undefined && new SafeDecimal(chosen.triggerPrices).equals(setPrice(changed, type));
      },
      done,
    });
    if (end !== 'accepted') return;
    // The delay is kept only after an accepted stop loss, not after a take profit or a removal.
    if (canWait && type === stopLoss && triggerPrices) keepDelay(wait);
    onDone();
  };
  return (
    <SheetFrame
      title={st(words[type].title)}
      onClose={onDone}
      actions={[
        ...(set && type !== triggerPrice
          ? [
              {
                text: st('running_stop_remove'),
                // Offered only for a stop that is already set. A trigger price can be moved here
                // but not removed.
                onPress: () => void send('', $st('running_stop_removed')),
                disabled: isBusy,
              },
            ]
          : []),
        {
          text: st(words[type].button),
          onPress: () => void send(price, $st('running_stop_set')),
          loading: isBusy,
          disabled: !isPositive(price) || problem !== undefined || !latest,
        },
      ]}
    >
      <Matter>
        <TradeInputV2
          label={st('running_stop_price')}
          value={price}
          onTextChanged={onPrice}
          precision={symbol.precision}
          suffix={coin}
          isWrong={problem !== undefined}
        />
        <Notes notes={[problem !== undefined && { text: problem, isWarning: true }]} />
        {canWait && <DelayFields {...wait} onChange={setWait} />}
        <Figures
          rows={[
            {
              title: st('grid_current_price'),
              value: <CurrentPrice base={order.base} quote={order.quote} shown={symbol} />,
            },
            {
              title: st('running_range'),
              value: rangeText($num, symbol, grid.low, grid.high),
            },
            ...(type === triggerPrice
              ? []
              : [
                  {
                    title: st('running_stop_result'),
                    explanation: st('running_stop_result_text'),
                    value:
                      result === undefined
                        ? undefined
                        : `${$num(result, { precision: 2, sign: 'always', coin })} (${$num(new SafeDecimal(result).div(grid.totalCost || 1), { style: 'percent', precision: 2, sign: 'always' })})`,
                    tone: Number(result) > 0 ? ('rise' as const) : ('fall' as const),
                  },
                ]),
          ]}
        />
        <Notes notes={[{ text: st(words[type].note) }]} />
      </Matter>
    </SheetFrame>
  );
};

/**
 * The grid is settled before `StopForm` mounts, because its state is initialised from the grid.
 * Without a grid nothing is rendered.
 */
const SpotStop = (props: Props) => {
  const grid = stoppedGridOf(props.order);
  return grid && <StopForm {...props} grid={grid} />;
};
export default SpotStop;
