/*
 * Offers one row of options for each stop that the spot grid has, to sell its coins or keep them
 * once that stop has ended it. The selection starts from the settings at opening and is compared
 * with them on each render. Only the differences reach `changeCoinsAfterStop`, and without any the
 * button is disabled.
 */
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { changeCoinsAfterStop, coinsAfterStopOf } from '@/bot/change/stops/coinsAfterStop';
import { gridSinceV4 } from '@/bot/read/newerGrids';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { OptionRow } from '@/bot/screens/create/components/OptionRow';
import { coinName } from '@/market/pair/coinName';
import { isDollar } from '@/network/edition/dollarCoins';

/** Selects what a spot grid does with its coins after its take-profit and after its stop-loss. */
const CoinsAfterStop = ({ order, onDone }: BotFormProps) => {
  const st = useStr();
  // Only settings that the user has changed since the form opened are sent.
  const current = coinsAfterStopOf(order.recordWhenOpened ?? order);
  const [choice, setChoice] = useState(current);
  const grid = gridSinceV4(order);
  // If the quote coin already counts as a dollar, the separate USDT option is left out and two
  // options remain.
  const options = [
    {
      value: BotOrderCloseModel.TO_QUOTE,
      title: st('grid_create_close_quote', { coin: coinName(order.quote) }),
    },
    ...(isDollar(order.quote)
      ? []
      : [{ value: BotOrderCloseModel.TO_USDT, title: st('grid_create_close_quote', { coin: 'USDT' }) }]),
    { value: BotOrderCloseModel.NOT_SELL, title: st('grid_create_close_keep') },
  ];
  // Only stops that the grid has. Its record calls the take-profit `trailing`.
  const stops = [
    ...(grid?.trailing ? [{ side: 'takeProfit', title: st('word_take_profit') } as const] : []),
    ...(grid?.stop ? [{ side: 'stopLoss', title: st('running_stop_sl') } as const] : []),
  ];
  // Changing only the stop-loss gives an object with just `stopLoss`. Selecting the earlier value
  // again removes it, so the object is empty and the button disabled. A side without a stop isn't
  // in `stops` and is therefore never sent.
  const changed = Object.fromEntries(
    stops.flatMap(({ side }) => (choice[side] === current[side] ? [] : [[side, choice[side]]])),
  );
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('bot_coins_after_stop')}
      action={st('bot_basket_button')}
      isDisabled={!Object.keys(changed).length}
      onSend={() => changeCoinsAfterStop(order, changed)}
    >
      {stops.map(({ side, title }) => (
        <OptionRow
          key={side}
          title={title}
          options={options}
          value={choice[side] ?? ''}
          onChange={(value) => setChoice({ ...choice, [side]: value })}
        />
      ))}
    </ChangeSheet>
  );
};
export default CoinsAfterStop;
