import { useState } from 'react';
import { type FormatNum, useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { botLockKey } from '@/bot/change/changeBot';
import { coinsAfterStopOf } from '@/bot/change/stops/coinsAfterStop';
import { changeGridStop, gridWithStopsOf } from '@/bot/change/stops/spotGridStops';
import { numberFieldValue } from '@/bot/create/formNumbers';
import { isPositive } from '@/bot/isPositive';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { confirmEndNow, endsNowText } from '@/bot/screens/components/stops/confirmEndNow';
import { DelayFields } from '@/bot/screens/components/stops/DelayFields';
import { resultRows } from '@/bot/screens/components/stops/resultRows';
import { useTradingFees } from '@/bot/screens/components/useTradingFees';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { useBusy } from '@/change/busy';
import { latestPrice, useLatestPrice } from '@/market/ticker/latestPrice';
import { toNumberOrNaN } from '@/network/answer/fields';
import { saveDelay, useSpotDelay } from './spotDelay';
import { SpotPriceSheet } from './SpotPriceSheet';
import { isReachedByFalling, spotStopProblem, type SpotStopType } from './spotStopProblem';
import { SpotTriggerPrice } from './SpotTriggerPrice';

const { triggerPrice, stopProfit, stopLoss } = ChangeTriggerPriceType;

const texts = {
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

interface SpotStopProps extends BotFormProps {
  grid: GridOrder;
  type: SpotStopType;
  /** The user's fee rates. */
  fees: ReturnType<typeof useTradingFees>;
}

/** Rows with what the bot would have gained or lost at a stop price. Empty if the market price has passed it already. */
const resultsAtStop = (
  { order, grid, type, fees }: SpotStopProps,
  price: string,
  marketPrice: string | undefined,
  num: FormatNum,
) => {
  // A grid that still waits for its trigger price (`condition`) will start there.
  const startPrice = grid.isConditionAndNotTriggered ? grid.condition : Number(marketPrice);
  const isAhead = isReachedByFalling(grid, type) ? Number(price) < startPrice : Number(price) > startPrice;
  if (!isAhead) return [];
  const coinsAfterStop = coinsAfterStopOf(order);
  const closeMode = type === stopProfit ? coinsAfterStop.takeProfit : coinsAfterStop.stopLoss;
  const reachedStop = { price: Number(price), latestPrice: toNumberOrNaN(marketPrice), fees, closeMode };
  return resultRows(order, reachedStop, num);
};

/** Sets, changes or removes the take-profit or stop-loss of a spot grid. */
const SpotStopForm = (props: SpotStopProps) => {
  const { order, grid, type, onDone } = props;
  const st = useStr();
  const num = useNum();
  const isBusy = useBusy(botLockKey(order));
  const marketPrice = useLatestPrice(order);
  // Records of grids call the take-profit `trailing`. 0 if not set.
  const currentStop = type === stopProfit ? grid.trailing : grid.stop;
  const [price, setPrice] = useState(numberFieldValue(currentStop));
  // `canWait`: the price can be required to stay beyond the stop for a while. Only the oldest grids support that.
  const { canWait, delaySettings, setDelaySettings } = useSpotDelay(type, order.exchangeGridV3Order);
  // The initial delay can be the user's last choice, so it isn't compared with that of the bot.
  const [isDelayEdited, setDelayEdited] = useState(false);
  const isUnchanged = Number(price) === currentStop && !isDelayEdited;

  /**
   * Error text for the entered values at a market price. A stop that would end the bot immediately is an error until the user has
   * confirmed that.
   */
  const problemAt = (currentPrice: string | undefined, { isEndConfirmed }: { isEndConfirmed: boolean }) => {
    if (price === '') return undefined;
    const priceProblem = currentPrice
      ? spotStopProblem(order, grid, type, price, currentPrice, { canEndNow: isEndConfirmed })
      : undefined;
    const isDelayMissing = canWait && delaySettings.isDelayed && !isPositive(delaySettings.delay);
    return priceProblem ?? (isDelayMissing ? st('running_stop_delay_missing') : undefined);
  };
  /** Disables the button, as no confirmation would help. */
  const blockingProblem = problemAt(marketPrice, { isEndConfirmed: true });
  /** Only shows a warning: the button then asks for the confirmation. */
  const needsConfirmation =
    blockingProblem === undefined && problemAt(marketPrice, { isEndConfirmed: false }) !== undefined;
  const warning = needsConfirmation ? endsNowText(grid.isConditionAndNotTriggered) : undefined;

  /** Without a price, removes the stop. */
  const send = async (newPrice: string, successText: string, { isEndConfirmed = false } = {}) => {
    const chosenDelay = delaySettings.isDelayed ? delaySettings.delay : '';
    const { status } = await changeGridStop(
      order,
      type,
      {
        price: newPrice,
        // '1' if the market price has to rise to the stop, '-1' if it has to fall. The same if it has passed the stop already.
        direction: isReachedByFalling(grid, type) ? '-1' : '1',
        // "0" removes the current delay.
        delay: canWait ? chosenDelay || '0' : undefined,
      },
      successText,
      // Called right before the request, except when the stop is removed.
      () => problemAt(latestPrice(order), { isEndConfirmed }),
    );
    if (status !== 'accepted') return;
    // The next stop-loss that the user sets starts with the same delay.
    if (canWait && type === stopLoss && newPrice) saveDelay(delaySettings);
    onDone();
  };
  const title = st(texts[type].title);
  const note = st(texts[type].note);
  const save = () => {
    // The price may have moved since the last render. Blocking problems have disabled the button, so only the confirmation can be
    // missing.
    const endsNow = problemAt(latestPrice(order), { isEndConfirmed: false }) !== undefined;
    if (!endsNow) return void send(price, $st('word_saved'));
    confirmEndNow(title, note, grid.isConditionAndNotTriggered).subscribe((isEndConfirmed) => {
      if (isEndConfirmed) void send(price, $st('word_saved'), { isEndConfirmed });
    });
  };
  const removeAction = {
    text: st('running_stop_remove'),
    onPress: () => void send('', $st('running_stop_removed')),
    disabled: isBusy,
  };
  const saveAction = {
    text: st(texts[type].button),
    onPress: save,
    loading: isBusy,
    disabled: !isPositive(price) || isUnchanged || blockingProblem !== undefined || !marketPrice,
  };
  return (
    <SpotPriceSheet
      {...{ order, grid, title, price, note }}
      errorText={blockingProblem ?? warning}
      onPriceTyped={setPrice}
      rows={resultsAtStop(props, price, marketPrice, num)}
      actions={currentStop ? [removeAction, saveAction] : [saveAction]}
      onClose={onDone}
    >
      {canWait && (
        <DelayFields
          {...delaySettings}
          onChange={(settings) => {
            setDelaySettings(settings);
            setDelayEdited(true);
          }}
        />
      )}
    </SpotPriceSheet>
  );
};

/** Sheet for one price of a spot grid: the trigger price at which it starts, its take-profit or its stop-loss. */
const SpotStop = ({ type, ...props }: BotFormProps & { type: ChangeTriggerPriceType }) => {
  const grid = gridWithStopsOf(props.order);
  const fees = useTradingFees(props.order);
  if (!grid) return null;
  return type === triggerPrice ? (
    <SpotTriggerPrice {...props} grid={grid} />
  ) : (
    <SpotStopForm {...props} {...{ grid, type, fees }} />
  );
};
export default SpotStop;
