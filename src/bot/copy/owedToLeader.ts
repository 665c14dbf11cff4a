import { $st } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotFace';
import { gain, money, num, unknown } from '@/bot/card/figureTexts';
import { dataOf } from '@/bot/card/life';
import { isFollow } from '@/bot/card/pageOfBot';
import { gainOf } from '@/bot/detail/profits';
import { quoted } from '@/community/people/quoted';
import { figureOf, numberOf, textOf } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';

/**
 * Which part of its gain a copied bot gives to its leader; no number while that isn't known. That of a leader's own bot is
 * what followers give.
 */
const partOf = (bot: ExchangeOrder): number => {
  const part = figureOf(dataOf(bot).share_ratio);
  if (isFollow(bot)) return part;
  return bot.exchangeCopyBotOrder ? 0 : part || 0;
};

/** What the leader still gets when a copied bot ends now: 0 of a loss, and nothing while the gain isn't known. */
export const owedToLeader = (bot: ExchangeOrder): number | undefined => {
  const part = partOf(bot);
  if (part <= 0) return 0;
  const gained = gainOf(bot)?.profit;
  return gained === undefined || Number.isNaN(part)
    ? undefined
    : Math.max(0, gained * part - numberOf(dataOf(bot).given_share_profit));
};

/**
 * What of a profit goes to the leader when it leaves a running copy: nothing of a bot that follows nobody, and never more
 * than the leader is still owed. Not a number while that isn't known.
 */
export const sharedProfit = (bot: ExchangeOrder, profit: Numeric): SafeDecimal => {
  const part = isFollow(bot) ? partOf(bot) : 0;
  return SafeDecimal.min(new SafeDecimal(profit).times(part), part ? (owedToLeader(bot) ?? Number.NaN) : 0);
};

/** Tells the user of a running copy what that means; nothing where the leader takes no share. */
export const owedText = (bot: ExchangeOrder): string | undefined => {
  const part = partOf(bot);
  if (!bot.isRunning || !isFollow(bot) || !(part > 0)) return undefined;
  const owed = owedToLeader(bot);
  const { value, unit } = money('', owed ?? 0, bot.quote);
  return $st('copy_owed', {
    name: quoted(textOf(dataOf(bot).kol_nickname) ?? '') || $st('bot_card_leader'),
    percent: num(part, { style: 'percent' }),
    amount: owed === undefined ? unknown : `${value} ${unit}`,
  });
};

/** What is left of the gain for the owner of a copied bot. */
export const sharedRow = (bot: ExchangeOrder): Figure[] => {
  const part = partOf(bot);
  if (!(part > 0)) return [];
  const title = $st('grid_share_ratio_estimated_profit', { percent: num(part, { style: 'percent' }) });
  const { profit, percent } = gainOf(bot) ?? {};
  if (profit === undefined || percent === undefined) return [gain(title, undefined, bot.quote)];
  const kept = profit > 0 ? 1 - part : 1;
  return [gain(title, profit * kept, bot.quote, percent * kept)];
};
