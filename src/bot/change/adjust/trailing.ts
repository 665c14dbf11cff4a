import { $st } from '@/base/texts/translate';
import { modifyGridMovingOption, type MovingOption } from '@/bot/change/botActions';
import { changeSetting } from '@/bot/change/changeSetting';
import { defineBotChange } from '@/bot/change/readBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridSinceV3 } from '@/bot/read/newerGrids';

/** Whether a grid has the requested moving option. The candle interval only matters if the range moves. */
export const hasMovingOption = (bot: ExchangeOrder, requested: MovingOption) => {
  const current = gridSinceV3(bot);
  const trailingDistance = Number(requested.movingTrailingUpParam);
  return (
    trailingDistance === (current?.movingTrailingUpParam ?? 0) &&
    (trailingDistance === 0 || requested.movingIndicatorInterval === current?.movingIndicatorInterval)
  );
};

/** Sets whether and how the range of a running grid follows a rising price. */
export const changeTrailing = defineBotChange(
  (bot) => {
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
  (bot, option: MovingOption) =>
    changeSetting(bot, {
      kind: 'trailing',
      choice: option,
      send: (requested, requestId) => modifyGridMovingOption(requested, bot.id, bot.orderType, requestId),
      isAlreadyApplied: hasMovingOption,
      done: $st('trade_changed_success'),
    }),
);
