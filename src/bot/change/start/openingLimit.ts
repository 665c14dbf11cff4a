import { $st } from '@/base/texts/translate';
import { OrderInnerStatus } from '@/base/trade/orderTypes';
import { limitToWarnOf } from '@/bot/card/presentations/spotGrids';
import { withoutPrecondition } from '@/bot/change/changeBot';
import { changeSetting } from '@/bot/change/changeSetting';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { latestPrice } from '@/market/ticker/latestPrice';
import type { Numeric } from '@/network/number/SafeDecimal';
import { hosts, sendChange } from '@/network/request/requests';

/** Price limit for the initial trade of a grid that is waiting for a better price. Undefined for other bots. */
export const openingLimitOf = (bot: ExchangeOrder): number | undefined => {
  const grid = gridOf(bot);
  if (!grid || bot.innerStatus !== OrderInnerStatus.openPosition) return undefined;
  return grid.openPositionBuyLimit || grid.openPositionSellLimit || undefined;
};

/** Whether the price has passed the opening limit. Within the limit, a grid starts automatically. False without a price. */
export const isBeyondOpeningLimit = (
  bot: ExchangeOrder,
  price: Numeric | undefined = latestPrice(bot),
): boolean => openingLimitOf(bot) !== undefined && limitToWarnOf(bot, Number(price ?? 0)) !== undefined;

/** Starts a grid beyond its opening limit, with a maximum slippage as a fraction. Within the limit it starts by itself. */
export const skipOpeningLimit = (bot: ExchangeOrder, slippage: string) =>
  changeSetting(withoutPrecondition(bot, 'only speeds up the start'), {
    kind: 'quicken',
    choice: slippage,
    send: (requested, requestId) =>
      sendChange(
        `${hosts().tradingBotApiHost}/${bot.orderType}/${bot.id}/modify_slippage/`,
        { slippage: requested },
        { once: requestId },
      ),
    // Once the grid starts, the limit no longer applies.
    isAlreadyApplied: (latest) => openingLimitOf(latest) !== openingLimitOf(bot),
    validation: {
      pairs: [bot],
      problemNow: () => (isBeyondOpeningLimit(bot) ? undefined : $st('bot_quicken_within')),
    },
    done: $st('trade_changed_success'),
  });
