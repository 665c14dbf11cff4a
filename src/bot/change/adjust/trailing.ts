import { $st } from '@/base/texts/translate';
import { modifyGridMovingOption, type MovingOption } from '@/bot/change/botActions';
import { changeSetting } from '@/bot/change/changeSetting';
import { defineBotChange } from '@/bot/change/defineBotChange';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridSinceV3 } from '@/bot/read/newerGrids';

// The price range of a grid can follow a rising price, which the servers call "moving", and the app's texts "trailing".

/**
 * Whether a grid already has the requested setting. Compares only what the user can change: the form repeats the grid's other values
 * for the moving average.
 */
export const hasMovingOption = (bot: ExchangeOrder, requested: MovingOption) => {
  const current = gridSinceV3(bot);
  // How far the price must rise above the range before it moves.
  const distance = Number(requested.movingTrailingUpParam);
  if (distance !== (current?.movingTrailingUpParam ?? 0)) return false;
  // At 0, the range never moves, so the candles for the moving average don't matter.
  return distance === 0 || requested.movingIndicatorInterval === current?.movingIndicatorInterval;
};

/** Sets whether and how the range of a running grid follows a rising price. */
export const changeTrailing = defineBotChange({
  // If another device has changed one of these values since the user opened the form, nothing is sent.
  ifUnchanged: (bot) => {
    const grid = gridSinceV3(bot);
    return {
      trailing: [
        grid?.movingTrailingUpParam,
        grid?.movingIndicatorType,
        grid?.movingIndicatorInterval,
        grid?.movingIndicatorParam,
      ],
    };
  },
  run: (bot, option: MovingOption) =>
    changeSetting(bot, {
      kind: 'trailing',
      choice: option,
      send: (requested, requestId) => modifyGridMovingOption(requested, bot.id, bot.orderType, requestId),
      isAlreadyApplied: hasMovingOption,
      done: $st('trade_changed_success'),
    }),
});
