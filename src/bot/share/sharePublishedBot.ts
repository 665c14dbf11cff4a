import { accountInfo } from '@/account/state/accountInfo';
import { namedEvents } from '@/base/report/namedEvents';
import { $st } from '@/base/texts/translate';
import { hasYearlyRate } from '@/bot/card/botState';
import { percentText } from '@/bot/card/figureTexts';
import { publishedReturns, yearlyReturnOf } from '@/bot/published/periods';
import { type BotReference, type PublishedBot, publishedBot } from '@/bot/published/publishedBot';
import { isolatedName } from '@/community/people/isolatedName';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { shareOrCopy } from '@/component/toast/shareOrCopy';
import { coinName } from '@/market/pair/coinName';
import { type Data, toNumberOrNaN } from '@/network/answer/fields';
import { isDollar } from '@/network/edition/dollarCoins';
import { queries } from '@/network/query/queries';
import { publishedBotLink } from '@/share/links';

type SharedBotInfo = Pick<PublishedBot, 'type' | 'name' | 'coin' | 'order'>;

/**
 * Message for sharing a bot, with its yearly return. Copy bots, grids that don't invest dollars, and bots without a yearly rate
 * have their total return.
 */
export const messageOf = ({ type, name, coin, order }: SharedBotInfo, returns: Data, url: string): string => {
  // Isolated from the text around it, as the leader can choose any name.
  const bot_name = isolatedName(name);
  // Fractions: total return in the bot's coin (`rota`) and in dollars.
  const [inCoin, inDollars] = [toNumberOrNaN(returns.rota), toNumberOrNaN(returns.rota_usdt)];
  // These grids have a return in their coin and one in dollars. The higher one is shown, or the known one.
  const isCoinGrid = ['gridV4', 'grid_v5'].includes(type) && !isDollar(coin);
  const isBetterInDollars = isCoinGrid && (Number.isNaN(inCoin) || inDollars > inCoin);
  const totalReturn = isBetterInDollars ? inDollars : inCoin;
  const hasTotalReturn = isCoinGrid || type === 'copy_bot' || !hasYearlyRate(order);
  const sharedReturn = hasTotalReturn ? totalReturn : yearlyReturnOf(returns);
  // Without a known return, only the link is shared.
  if (Number.isNaN(sharedReturn)) return url;
  const percent = percentText(sharedReturn * 100);
  if (!hasTotalReturn) return $st('copy_bot_share_message', { bot_name, apr: percent, url });
  const returnTitle = $st('base_profit_percent', { coin: isBetterInDollars ? 'USDT' : coinName(coin) });
  return `${$st('copy_bot_share_message_using_bot', { bot_name })} ${returnTitle} ${percent}\n${url}`;
};

const createMessage = async (botReference: BotReference): Promise<string> => {
  const url = publishedBotLink(botReference, accountInfo.read().referralCode);
  ProgressHud.show();
  try {
    const [bot, returns] = await Promise.all([
      queries.fetch(publishedBot(botReference)),
      queries.fetch(publishedReturns(botReference)),
    ]);
    return bot ? messageOf(bot, returns, url) : url;
  } finally {
    ProgressHud.dismiss();
  }
};

/** Shares a published bot. Users who sign up through the link count as invited. */
export const sharePublishedBot = (bot: BotReference) => {
  namedEvents.reportShareCopyBot('share', bot.id, bot.type);
  void shareOrCopy(createMessage(bot));
};
