import { useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { $st, type PlainMessageId, useStr } from '@/base/texts/translate';
import { botLockKey } from '@/bot/change/changeBot';
import { triggerDirection } from '@/bot/change/requestPrices';
import { coinsAfterStopOf } from '@/bot/change/stops/coinsAfterStop';
import { changeGridStop, gridWithStopsOf } from '@/bot/change/stops/spotGridStops';
import { isPositive } from '@/bot/isPositive';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { Notes } from '@/bot/screens/components/Notes';
import { botRangeText } from '@/bot/screens/components/rangeText';
import { confirmEndNow, endsNowText } from '@/bot/screens/components/stops/confirmEndNow';
import { DelayFields } from '@/bot/screens/components/stops/DelayFields';
import { resultRows } from '@/bot/screens/components/stops/resultRows';
import { useTradingFees } from '@/bot/screens/components/useTradingFees';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { useBusy } from '@/change/busy';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { useEffectOnce } from '@/component/hooks/timing';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { latestPrice, useLatestPrice } from '@/market/ticker/latestPrice';
import { toNumberOrNaN } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { saveDelay, useSpotDelay } from './spotDelay';
import { isReachedByFalling, spotStopProblem } from './spotStopProblem';

interface StopType {
  title: PlainMessageId;
  button: PlainMessageId;
  note?: PlainMessageId;
  /** 0 if not set. */
  priceOf: (grid: GridOrder) => number;
}

const { triggerPrice, stopProfit, stopLoss } = ChangeTriggerPriceType;

const stopTypes: Record<ChangeTriggerPriceType, StopType> = {
  [triggerPrice]: {
    title: 'word_trigger_price',
    button: 'running_trigger_button',
    priceOf: ({ condition }) => condition,
  },
  [stopProfit]: {
    title: 'word_take_profit',
    button: 'running_stop_tp_button',
    note: 'running_stop_tp_note',
    // In the records of grids, `trailing` is the price of the take-profit.
    priceOf: ({ trailing }) => trailing,
  },
  [stopLoss]: {
    title: 'running_stop_sl',
    button: 'running_stop_sl_button',
    note: 'running_stop_sl_note',
    priceOf: ({ stop }) => stop,
  },
};

interface Props extends BotFormProps {
  type: ChangeTriggerPriceType;
}

/**
 * Sets or changes one price of a spot grid: the trigger price at which a waiting grid starts, or a stop (take-profit or stop-loss).
 * Only stops can be removed.
 */
const SpotStopForm = ({ order, grid, type, onDone }: Props & { grid: GridOrder }) => {
  const st = useStr();
  const num = useNum();
  const symbol = useSymbolWithDefault(order.symbol);
  const isBusy = useBusy(botLockKey(order));
  const latest = useLatestPrice(order);
  const fees = useTradingFees(order);
  const { title, button, note, priceOf } = stopTypes[type];
  const currentStop = priceOf(grid);
  const [price, setPrice] = useState(currentStop ? new SafeDecimal(currentStop).toFixed() : '');
  // `canWait`: the price can be required to stay beyond the stop for a while. Only the oldest grids support that.
  const { canWait, delaySettings, setDelaySettings } = useSpotDelay(type, order.exchangeGridV3Order);
  // The initial delay can be the user's last choice, so it isn't compared with that of the bot.
  const [isDelayEdited, setDelayEdited] = useState(false);
  const priceField = useRef<TextInput>(null);
  useEffectOnce(() => priceField.current?.focus());
  const isUnchanged = Number(price) === currentStop && !isDelayEdited;

  /** Error text for the entered values at a market price. `canEndNow`: accepts a stop that would end the bot immediately. */
  const problemAt = (marketPrice: string | undefined, options?: { canEndNow: boolean }) => {
    if (price === '') return undefined;
    const priceProblem = marketPrice
      ? spotStopProblem(order, grid, type, price, marketPrice, options)
      : undefined;
    const isDelayMissing = canWait && delaySettings.isDelayed && !isPositive(delaySettings.delay);
    return priceProblem ?? (isDelayMissing ? st('running_stop_delay_missing') : undefined);
  };
  const isStop = type !== triggerPrice;
  const resultsAtStop = () => {
    // A grid that still waits for its trigger price will start there.
    const startPrice = grid.isConditionAndNotTriggered ? grid.condition : Number(latest);
    const isAhead = isReachedByFalling(grid, type) ? Number(price) < startPrice : Number(price) > startPrice;
    // A stop that the price has passed would end the bot immediately, at another price.
    if (!isStop || !isAhead) return [];
    const { takeProfit, stopLoss: afterStopLoss } = coinsAfterStopOf(order);
    const closeMode = type === stopProfit ? takeProfit : afterStopLoss;
    return resultRows(
      order,
      { price: Number(price), latestPrice: toNumberOrNaN(latest), fees, closeMode },
      num,
    );
  };
  /** Prevents saving. A stop that would end the bot immediately only shows a warning, as the user can confirm it. */
  const rejection = problemAt(latest, { canEndNow: isStop });
  // Without a `rejection`, the only possible problem is that the stop would end the bot immediately.
  const endsNow = problemAt(latest) !== undefined;
  const errorText = rejection ?? (endsNow ? endsNowText(grid.isConditionAndNotTriggered) : undefined);

  const send = async (newPrice: string, successText: string, options?: { canEndNow: boolean }) => {
    // Stops have a fixed direction: the stop-loss of a long grid waits for falling prices, even if the price is below it already.
    const stopDirection = isReachedByFalling(grid, type) ? '-1' : '1';
    /** '1' if the market price has to rise to the new one, '-1' if it has to fall. */
    const getDirection = () =>
      type === triggerPrice ? triggerDirection(newPrice, latestPrice(order) ?? '0') : stopDirection;
    const direction = getDirection();
    // `changeGridStop` calls this right before the request, except when a stop is removed. If the market price has passed the new
    // trigger price since the tap, the grid would wait for it to return, so nothing is sent.
    const findLatestProblem = () =>
      problemAt(latestPrice(order), options) ??
      (getDirection() === direction ? undefined : $st('change_outdated'));
    const chosenDelay = delaySettings.isDelayed ? delaySettings.delay : '';
    // "0" removes the current delay.
    const delay = canWait ? chosenDelay || '0' : undefined;
    const { status } = await changeGridStop(
      order,
      type,
      { price: newPrice, direction, delay },
      successText,
      findLatestProblem,
    );
    if (status !== 'accepted') return;
    // The next stop-loss that the user sets starts with the same delay.
    if (canWait && type === stopLoss && newPrice) saveDelay(delaySettings);
    onDone();
  };
  const remove = {
    text: st('running_stop_remove'),
    onPress: () => void send('', $st('running_stop_removed')),
    disabled: isBusy,
  };
  const save = {
    text: st(button),
    onPress: () => {
      if (!isStop || problemAt(latestPrice(order)) === undefined) return void send(price, $st('word_saved'));
      confirmEndNow(st(title), note && st(note), grid.isConditionAndNotTriggered).subscribe((isConfirmed) => {
        if (isConfirmed) void send(price, $st('word_saved'), { canEndNow: true });
      });
    },
    loading: isBusy,
    disabled: !isPositive(price) || isUnchanged || rejection !== undefined || !latest,
  };
  return (
    <SheetFrame title={st(title)} onClose={onDone} actions={currentStop && isStop ? [remove, save] : [save]}>
      <VerticalStack>
        <TradeInputV2
          ref={priceField}
          label={st('word_price')}
          value={price}
          onTextChanged={setPrice}
          precision={symbol.precision}
          suffix={symbol.quoteDisplay}
          isError={errorText !== undefined}
        />
        <Notes notes={[errorText !== undefined && { text: errorText, isWarning: true }]} />
        {canWait && (
          <DelayFields
            {...delaySettings}
            onChange={(settings) => {
              setDelaySettings(settings);
              setDelayEdited(true);
            }}
          />
        )}
        <ParamsList
          data={[
            ...resultsAtStop(),
            currentPriceRow(order, symbol),
            {
              title: st('bot_grid_confirm_range'),
              value: botRangeText(order, num, symbol, grid.low, grid.high),
            },
          ]}
        />
        <Notes notes={[note && { text: st(note) }]} />
      </VerticalStack>
    </SheetFrame>
  );
};

const SpotStop = (props: Props) => {
  const grid = gridWithStopsOf(props.order);
  return grid && <SpotStopForm {...props} grid={grid} />;
};
export default SpotStop;
