import { accountInfo } from '@/account/state/accountInfo';
import { namedEvents } from '@/base/report/namedEvents';
import { $st } from '@/base/texts/translate';
import { percentText } from '@/bot/card/figureTexts';
import { hasYearlyRate } from '@/bot/card/runningPeriod';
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
  const isCoinGrid = ['gridV4', 'grid_v5'].includes(type) && !isDollar(coin);
  // If the return is unknown, only the link is shared.
  if (!isCoinGrid && type !== 'copy_bot' && hasYearlyRate(order)) {
    const yearlyReturn = yearlyReturnOf(returns);
    if (Number.isNaN(yearlyReturn)) return url;
    return $st('copy_bot_share_message', { bot_name, apr: percentText(yearlyReturn * 100), url });
  }
  // Total returns in the bot's coin and in dollars, as fractions.
  const [inCoin, inDollars] = [toNumberOrNaN(returns.rota), toNumberOrNaN(returns.rota_usdt)];
  // Grids that don't invest dollars have both. The higher one is shared, or the known one.
  const isBetterInDollars = isCoinGrid && (Number.isNaN(inCoin) || inDollars > inCoin);
  const totalReturn = isBetterInDollars ? inDollars : inCoin;
  if (Number.isNaN(totalReturn)) return url;
  const returnTitle = $st('base_profit_percent', { coin: isBetterInDollars ? 'USDT' : coinName(coin) });
  const returnText = `${returnTitle} ${percentText(totalReturn * 100)}`;
  return `${$st('copy_bot_share_message_using_bot', { bot_name })} ${returnText}\n${url}`;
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
