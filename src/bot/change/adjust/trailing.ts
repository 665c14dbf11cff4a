import { $st } from '@/base/texts/translate';
import { modifyGridMovingOption, type MovingOption } from '@/bot/change/botActions';
import { changeSetting } from '@/bot/change/changeSetting';
import { seenIn } from '@/bot/change/readBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { reliesOn } from '@/change/basis';

/** The record that tells how the range of a spot grid follows the price. */
export const movingOf = (bot: ExchangeOrder) =>
  bot.exchangeGridV5Order ?? bot.exchangeGridV4Order ?? bot.exchangeGridV3Order;

/** Whether a grid moves as wanted. While it doesn't move, its candles are of no account. */
export const movesSo = (bot: ExchangeOrder, wanted: MovingOption) => {
  const set = movingOf(bot);
  const share = Number(wanted.movingTrailingUpParam);
  return (
    share === (set?.movingTrailingUpParam ?? 0) &&
    (share === 0 || wanted.movingIndicatorInterval === set?.movingIndicatorInterval)
  );
};

/** Sets whether and how the range of a running grid follows a rising price. */
export const changeTrailing = (bot: ExchangeOrder, option: MovingOption) =>
  changeSetting(bot, {
    what: 'trailing',
    choice: option,
    basis: reliesOn(
      seenIn(bot, (latest) => {
        const { movingTrailingUpParam, movingIndicatorInterval } = movingOf(latest) ?? {};
        return { movingTrailingUpParam, movingIndicatorInterval };
      }),
    ),
    send: (wanted, once) => modifyGridMovingOption(wanted, bot.id, bot.orderType, once),
    isSo: movesSo,
    done: $st('trade_changed_success'),
  });
