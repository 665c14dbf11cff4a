import { valuedBot } from '@/bot/live/valuedBots';
import { getInnerOrder } from '@/bot/read/innerRecords';
import { type Data, numberOf } from '@/network/answer/fields';
import { askForRating } from '@/platform/otherApps/storeReview';
import { listingOf } from './listings';

/** Whoever has just ended a bot with a gain may like to rate the app. */
export const askForRatingAfter = (id: string) => {
  const bot = valuedBot(id).read();
  if (bot?.state !== 'canceled') return;
  const { totalProfitPercent }: Data = { ...getInnerOrder(bot) };
  const enough = listingOf(bot.orderType)?.gladGain;
  if (enough !== undefined && numberOf(totalProfitPercent) > enough) askForRating();
};
