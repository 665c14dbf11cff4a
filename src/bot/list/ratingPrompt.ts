import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { askForRating } from '@/platform/storeReview';
import { valuedBot } from '@/trade_api/live/valuedBots';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';

/** What a bot has gained in all, in percent, and more than what makes its user glad. */
const gainOf = (bot: ExchangeOrder): [gain: number | undefined, enough: number] | undefined => {
  switch (bot.orderType) {
    case ExchangeOrderType.gridV3:
      return [bot.exchangeGridV3Order?.totalProfitPercent, 5];
    case ExchangeOrderType.martingale:
      return [bot.exchangeMTGOrder?.totalProfitPercent, 5];
    case ExchangeOrderType.SR:
      return [bot.exchangeSROrder?.totalProfitPercent, 5];
    case ExchangeOrderType.fsa:
      return [bot.exchangeFSAOrder?.totalProfitPercent, 0];
    case ExchangeOrderType.cm_fsa:
      return [bot.exchangeCMFSAOrder?.totalProfitPercent, 0];
    default:
      return undefined;
  }
};

/** Whoever has just ended a bot with a gain may like to rate the app. */
export const askForRatingAfter = (id: string) => {
  const bot = valuedBot(id).read();
  const [gain = 0, enough = 0] = (bot?.state === 'canceled' && gainOf(bot)) || [];
  if (gain > enough) askForRating();
};
