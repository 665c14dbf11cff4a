import { useState } from 'react';
import { $st, useStr } from '@/base/texts/translate';
import { botLockKey } from '@/bot/change/changeBot';
import { triggerDirection } from '@/bot/change/requestPrices';
import { changeGridStop } from '@/bot/change/stops/spotGridStops';
import { numberFieldValue } from '@/bot/create/formNumbers';
import { isPositive } from '@/bot/isPositive';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { useBusy } from '@/change/busy';
import { latestPrice, useLatestPrice } from '@/market/ticker/latestPrice';
import { SpotPriceSheet } from './SpotPriceSheet';
import { triggerPriceProblem } from './spotStopProblem';

/** Changes the trigger price at which a waiting spot grid starts. */
export const SpotTriggerPrice = ({ order, grid, onDone }: BotFormProps & { grid: GridOrder }) => {
  const st = useStr();
  const isBusy = useBusy(botLockKey(order));
  const marketPrice = useLatestPrice(order);
  const [price, setPrice] = useState(numberFieldValue(grid.condition));
  /** Error text for the entered price. Undefined if it is valid or empty, and without a market price. */
  const problemAt = (currentPrice: string | undefined) =>
    price && currentPrice ? triggerPriceProblem(order, grid, price, currentPrice) : undefined;
  const errorText = problemAt(marketPrice);

  const save = async () => {
    /** '1' if the market price has to rise to the trigger price, '-1' if it has to fall. */
    const directionNow = () => triggerDirection(price, latestPrice(order) ?? '0');
    const direction = directionNow();
    // Called right before the request. If the market price has passed the trigger price since the tap, the grid would wait for it
    // to return, so nothing is sent.
    const problemNow = () =>
      problemAt(latestPrice(order)) ?? (directionNow() === direction ? undefined : $st('change_outdated'));
    const { status } = await changeGridStop(
      order,
      ChangeTriggerPriceType.triggerPrice,
      { price, direction },
      $st('word_saved'),
      problemNow,
    );
    if (status === 'accepted') onDone();
  };
  const isUnchanged = Number(price) === grid.condition;
  return (
    <SpotPriceSheet
      {...{ order, grid, price, errorText }}
      title={st('word_trigger_price')}
      onPriceTyped={setPrice}
      actions={[
        {
          text: st('running_trigger_button'),
          onPress: () => void save(),
          loading: isBusy,
          disabled: !isPositive(price) || isUnchanged || errorText !== undefined || !marketPrice,
        },
      ]}
      onClose={onDone}
    />
  );
};
