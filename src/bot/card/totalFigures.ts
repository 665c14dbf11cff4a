import { $st } from '@/base/texts/translate';
import { receivedProfit } from '@/bot/copy/receivedProfit';
import { profitInDollars } from '@/bot/detail/dollarProfit';
import { totalProfitOf, totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { totalProfitOfBot } from '@/earn/dual/bot/cardFigures';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import { latestPrice } from '@/market/ticker/latestPrice';
import type { Figure } from './BotPresentation';
import { amountFigure, investmentFigure, profitFigure } from './figureTexts';

/** Undefined for orders without a profit, such as a single purchase. `inDollars`: see `hasDollarValue`. */
export const totalFigure = (bot: ExchangeOrder, inDollars = false): Figure | undefined => {
  const dualBot = toDualBot(bot);
  // The profit of a dual investment can contain interest that isn't paid yet, which its title says.
  if (dualBot) return totalProfitOfBot(dualBot, latestPrice(bot));
  const total = totalProfitOf(bot);
  if (!total) return undefined;
  const { profit, percent } = inDollars
    ? (profitInDollars(bot, latestPrice({ base: bot.quote, quote: 'USDT' })) ?? {})
    : total;
  return profitFigure($st('bot_card_total'), profit, inDollars ? 'USDT' : total.coin, percent);
};

/** The amount to which the percentages of a bot refer. */
export const investedFigure = (bot: ExchangeOrder): Figure => {
  const { invested = Number.NaN, coin = bot.quote } = totalsOf(bot) ?? {};
  return investmentFigure(invested, coin);
};

/** Result of closed parts of the position, which is part of the total profit. Empty without one. */
export const reducedFigure = (bot: ExchangeOrder): Figure[] => {
  const { reducedProfit = 0, coin = bot.quote } = totalsOf(bot) ?? {};
  return reducedProfit === 0 ? [] : [profitFigure($st('bot_records_reduced'), reducedProfit, coin)];
};

/** Profit that became part of the investment, without the leader's share. Empty if nothing was reinvested. */
export const reinvestedFigure = (bot: ExchangeOrder): Figure[] => {
  const { reinvestedProfit = 0, coin = bot.quote } = totalsOf(bot) ?? {};
  if (reinvestedProfit === 0) return [];
  return [amountFigure($st('bot_card_reinvested'), receivedProfit(bot, reinvestedProfit).toNumber(), coin)];
};
