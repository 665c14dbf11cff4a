import { isAwaitingTrigger } from '@/bot/card/botState';
import { presentationOf } from '@/bot/card/presentations';
import { profitCurve } from '@/bot/detail/profitCurve';
import { historyChart } from '@/bot/futuresGrid/records/historyChart';
import { listingOf } from '@/bot/list/listings';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import { publishedBot } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { isSecretBot } from '@/bot/share/hiddenSettings';
import { posterBackground } from '@/bot/share/posterBackground';
import { queries } from '@/network/query/queries';
import type { PosterData } from '@/share/poster';
import { withPosterTimeout } from '@/share/withPosterTimeout';
import { botPoster, type PosterOptions } from './botPoster';

const chartOf = (bot: ExchangeOrder) => {
  if (!presentationOf(bot)?.hasChart || isAwaitingTrigger(bot)) return undefined;
  const { id: orderId, orderType } = bot;
  return withPosterTimeout(queries.fetch(historyChart({ orderId, orderType })));
};

/** Only copies have a background: the one that belongs to the leader's bot. */
const backgroundOf = (bot: ExchangeOrder) =>
  bot.copyFrom === undefined ? undefined : withPosterTimeout(queries.fetch(posterBackground(bot)));

/** Public identity of a copy: the expert's avatar, or the name that the leader gave a copied group. */
const publicIdentityOf = async (
  bot: ExchangeOrder,
): Promise<Pick<PosterOptions, 'nameByLeader' | 'avatar'>> => {
  const { copyFrom: id, orderType: type, exchangeGroupOrder } = bot;
  // "trader" stands for copies of all bots of an expert.
  const isOfExpert = listingOf(type)?.copySource === 'trader';
  const hasPublicIdentity = isFollow(bot) && Boolean(exchangeGroupOrder || isOfExpert);
  if (!id || !hasPublicIdentity) return {};
  const published = await withPosterTimeout(queries.fetch(publishedBot({ id, type })));
  return {
    nameByLeader: exchangeGroupOrder && published?.name,
    avatar: isOfExpert ? published?.avatar : undefined,
  };
};

/** Loads what a bot's poster needs, such as its chart, and returns its content: see `botPoster`. */
export const loadBotPoster = async (initialBot: ExchangeOrder): Promise<PosterData> => {
  const [chart, isSecret, background, identity] = await Promise.all([
    chartOf(initialBot),
    isSecretBot(initialBot),
    backgroundOf(initialBot),
    publicIdentityOf(initialBot),
  ]);
  const bot = botWithProfit(initialBot.id).read() ?? initialBot;
  // The chart ends with the current profit.
  const curve = chart && profitCurve(chart, bot).map(({ profit }) => Number(profit));
  return botPoster(bot, { isSecret, ...identity, curve, background: background ?? undefined });
};
