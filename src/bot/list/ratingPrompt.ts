import { botWithProfit } from '@/bot/live/botsWithProfit';
import { getInnerOrder } from '@/bot/read/innerRecords';
import { type Data, toNumberOrZero } from '@/network/answer/fields';
import { askForRating } from '@/platform/otherApps/storeReview';
import { listingOf } from './listings';

/** Asks for a rating of the app after closing a bot with a profit. */
export const askForRatingAfter = (id: string) => {
  const bot = botWithProfit(id).read();
  // The server calls closed bots "canceled".
  if (bot?.state !== 'canceled') return;
  const { totalProfitPercent }: Data = { ...getInnerOrder(bot) };
  // Undefined for types that never lead to the question.
  const minPercent = listingOf(bot.orderType)?.ratingMinProfit;
  if (minPercent !== undefined && toNumberOrZero(totalProfitPercent) > minPercent) askForRating();
};
