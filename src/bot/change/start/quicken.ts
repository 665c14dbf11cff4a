import { $st } from '@/base/texts/translate';
import { OrderInnerStatus } from '@/base/trade/orderTypes';
import { gridOf } from '@/bot/card/faces/spotGrids';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { hosts, sendChange } from '@/trade_api/requests';
import { changeSetting } from '../changeSetting';

/** The price beyond which a grid that has not begun yet holds back; nothing for others. */
export const openingLimitOf = (bot: ExchangeOrder): number | undefined => {
  const grid = gridOf(bot);
  if (!grid || bot.innerStatus !== OrderInnerStatus.openPosition) return undefined;
  return grid.openPositionBuyLimit || grid.openPositionSellLimit || undefined;
};

/** Lets such a grid begin so far from the price now, as a fraction. */
export const quickenGrid = (bot: ExchangeOrder, slippage: string) =>
  changeSetting(bot, {
    what: 'quicken',
    choice: slippage,
    send: (wanted, once) =>
      sendChange(
        `${hosts().tradingBotApiHost}/${bot.orderType}/${bot.id}/modify_slippage/`,
        { slippage: wanted },
        { once },
      ),
    isSo: (latest) => openingLimitOf(latest) !== openingLimitOf(bot),
    done: $st('trade_changed_success'),
  });
