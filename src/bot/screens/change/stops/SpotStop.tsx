import { useEffect, useEffectEvent, useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/life';
import { botInWork } from '@/bot/change/changeBot';
import { changeGridStop, stoppedGridOf } from '@/bot/change/stops/spotGridStops';
import { isPriceStop } from '@/bot/futuresGrid/shownLiquidation';
import { checkTakeProfitAndStopLostForRunningOrder } from '@/bot/grid/priceChecks';
import { isPositive } from '@/bot/isPositive';
import { directionTo, latestPrice, useLatestPrice } from '@/bot/latestPrice';
import { lateStopProblem } from '@/bot/loanGrid/lateStop';
import { useBusy } from '@/change/busy';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { ParamsList } from '@/component/list/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { numberOf } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { ChangeTriggerPriceType } from '@/bot/terms';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import { currentPriceRow } from '@/bot/screens/pieces/currentPriceRow';
import { Spaced } from '@/bot/screens/pieces/Spaced';
import { Notes } from '@/bot/screens/pieces/Notes';
import { rangeText } from '@/bot/screens/pieces/rangeText';
import { DelayFields } from '@/bot/screens/pieces/stops/DelayFields';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { initialDelay, keepDelay } from './spotDelay';
import { isShort, resultRow } from './spotResult';

const { triggerPrice, stopProfit, stopLoss } = ChangeTriggerPriceType;

const words = {
  [triggerPrice]: {
    title: 'word_trigger_price',
    button: 'running_trigger_button',
    note: 'running_trigger_note',
  },
  [stopProfit]: {
    title: 'word_take_profit',
    button: 'running_stop_tp_button',
    note: 'running_stop_tp_note',
  },
  [stopLoss]: {
    title: 'running_stop_sl',
    button: 'running_stop_sl_button',
    note: 'running_stop_sl_note',
  },
} as const;

/** 0 where there is none. */
const setPrice = ({ condition, trailing, stop }: GridOrder, type: ChangeTriggerPriceType) =>
  ({ [triggerPrice]: condition, [stopProfit]: trailing, [stopLoss]: stop })[type];

/** The prices at which it ends: newer ones can also go by their profit. */
const stopPricesOf = ({ exchangeGridV5Order: newest }: ExchangeOrder, { trailing, stop }: GridOrder) => ({
  takeProfit: newest && !isPriceStop(newest.profit_stop_type) ? undefined : trailing,
  stopLoss: newest && !isPriceStop(newest.loss_stop_type) ? undefined : stop,
});

/** Why a stop ends the bot at once, where it is or where it is to begin, or would never come. */
const problemAt = (
  order: ExchangeOrder,
  grid: GridOrder,
  type: ChangeTriggerPriceType,
  price: string,
  latest: string,
) => {
  const waits = grid.isConditionAndNotTriggered;
  const beginning = type === triggerPrice ? price : grid.condition;
  const trend = isShort(grid) ? GridFuturesTrend.short : GridFuturesTrend.long;
  const wrong = checkTakeProfitAndStopLostForRunningOrder({
    trend,
    currentPrice: waits ? beginning : latest,
    ...(type === triggerPrice
      ? stopPricesOf(order, grid)
      : { [type === stopProfit ? 'takeProfit' : 'stopLoss']: price }),
  });
  if (wrong) return waits ? $st('running_ends_at_once') : wrong;
  const { estimate_liquidation_price_up: up, estimate_liquidation_price_down: down } = botData(order);
  return type === stopLoss ? lateStopProblem(price, trend, numberOf(up) || numberOf(down)) : undefined;
};

interface Props extends BotFormProps {
  type: ChangeTriggerPriceType;
}

/** Sets, moves or takes off a price at which a spot grid begins or ends. */
const StopForm = ({ order, grid, type, onDone }: Props & { grid: GridOrder }) => {
  const st = useStr();
  const num = useNum();
  const symbol = useSymbolWithDefault(order.symbol);
  const isBusy = useBusy(botInWork(order));
  const latest = useLatestPrice(order);
  const set = setPrice(grid, type);
  const [price, onPrice] = useState(set ? new SafeDecimal(set).toFixed() : '');
  const [wait, setWait] = useState({ isDelayed: false, delay: '' });
  const oldest = order.exchangeGridV3Order;
  const canWait = oldest !== undefined && type !== triggerPrice;
  const readDelay = useEffectEvent(() => {
    if (oldest) void initialDelay(type, oldest).then(setWait);
  });
  // Once: what is typed since then stays.
  useEffect(() => readDelay(), []);

  const wrongSide = latest ? problemAt(order, grid, type, price, latest) : undefined;
  const isMissing = canWait && wait.isDelayed && !isPositive(wait.delay);
  const problem =
    price === '' ? undefined : (wrongSide ?? (isMissing ? st('running_stop_delay_missing') : undefined));
  const coin = symbol.quoteDisplay;

  const send = async (typed: string, done: string) => {
    const direction = directionTo(typed, latestPrice(order) ?? '0');
    const delay = canWait ? (wait.isDelayed && wait.delay) || '0' : undefined;
    const { end } = await changeGridStop(order, type, { price: typed, direction, delay }, done);
    if (end !== 'accepted') return;
    if (canWait && type === stopLoss && typed) keepDelay(wait);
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
                onPress: () => void send('', $st('running_stop_removed')),
                disabled: isBusy,
              },
            ]
          : []),
        {
          text: st(words[type].button),
          onPress: () => void send(price, $st('word_saved')),
          loading: isBusy,
          disabled: !isPositive(price) || problem !== undefined || !latest,
        },
      ]}
    >
      <Spaced>
        <TradeInputV2
          label={st('word_price')}
          value={price}
          onTextChanged={onPrice}
          precision={symbol.precision}
          suffix={coin}
          isWrong={problem !== undefined}
        />
        <Notes notes={[problem !== undefined && { text: problem, isWarning: true }]} />
        {canWait && <DelayFields {...wait} onChange={setWait} />}
        <ParamsList
          data={[
            currentPriceRow(order, symbol),
            {
              title: st('bot_grid_confirm_range'),
              value: rangeText(num, symbol, grid.low, grid.high),
            },
            ...(type === triggerPrice ? [] : [resultRow({ order, grid, type, price, latest, coin }, num)]),
          ]}
        />
        <Notes notes={[{ text: st(words[type].note) }]} />
      </Spaced>
    </SheetFrame>
  );
};

const SpotStop = (props: Props) => {
  const grid = stoppedGridOf(props.order);
  return grid && <StopForm {...props} grid={grid} />;
};
export default SpotStop;
