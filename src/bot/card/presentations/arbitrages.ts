import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { positionChange } from '@/bot/arbitrage/positionChange';
import type { PresentationOf, Tip } from '@/bot/card/BotPresentation';
import { amountFigure, priceFigure, profitFigure, textFigure } from '@/bot/card/figureTexts';
import { investedFigure } from '@/bot/card/totalFigures';
import { yearlyFunding, yearlyTotal } from '@/bot/card/yearlyFigures';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Shown while the bot enlarges or reduces its position. The tip's action stops that. */
const changeTips = (bot: ExchangeOrder): Tip[] => {
  const direction = bot.isRunning && positionChange(bot);
  if (!direction) return [];
  const text = $st(direction === 'adding' ? 'bot_card_adding' : 'bot_card_reducing');
  return [{ level: 'hint', text, action: 'interrupt' }];
};

/** Hidden for closed bots: their record still contains the last position. */
const coinBalance = ({ isRunning, base }: ExchangeOrder, amount: number) =>
  isRunning ? [amountFigure($st('bot_card_held'), amount, base)] : [];

/** Empty for ended bots, as they hold nothing. */
const openProfit = ({ isRunning }: ExchangeOrder, value: number, coin: string) =>
  isRunning ? [profitFigure($st('bot_card_floating'), value, coin)] : [];

/** Holds a coin and a short position in its dollar-margined perpetual, to earn funding. */
export const arbitrage: PresentationOf<'fsa'> = {
  tags: ({ exchangeFSAOrder: legs }) => (legs.leverage ? [{ text: `${$num(legs.leverage)}x` }] : []),
  figures: (bot) => {
    const legs = bot.exchangeFSAOrder;
    return [
      investedFigure(bot),
      // In this record, `gridProfit` is the funding.
      profitFigure($st('bot_card_funding'), legs.gridProfit, bot.quote),
      yearlyFunding(bot, legs.gridProfitPercent),
      ...yearlyTotal(bot, legs.totalProfitPercent),
      priceFigure($st('bot_card_liquidation'), bot.isRunning ? legs.liquidatedPrice : Number.NaN, bot),
      priceFigure($st('bot_card_spot_price'), legs.spotOpenPrice, bot),
      priceFigure($st('bot_card_swap_price'), legs.swapOpenPrice, bot),
      ...openProfit(bot, legs.unRealizedProfit, bot.quote),
      ...coinBalance(bot, legs.spotPosition),
    ];
  },
  tips: changeTips,
  listFigures: undefined,
  hasChart: false,
  next: undefined,
};

/** Like `arbitrage`, but with a coin-margined perpetual: the coin is its margin. */
export const coinArbitrage: PresentationOf<'cm_fsa'> = {
  figures: (bot) => {
    const legs = bot.exchangeCMFSAOrder;
    return [
      investedFigure(bot),
      // In this record, `profit` is the funding.
      profitFigure($st('bot_card_funding'), legs.profit, bot.quote),
      yearlyFunding(bot, legs.profitPercent),
      ...yearlyTotal(bot, legs.totalProfitPercent),
      priceFigure($st('bot_card_spot_price'), legs.spotOpenPrice, bot),
      priceFigure($st('bot_card_swap_price'), legs.swapOpenPrice, bot),
      textFigure($st('bot_card_payments'), $num(legs.fundingFeeTimes)),
      ...openProfit(bot, legs.unRealizedProfit, bot.quote),
      ...coinBalance(bot, legs.spotPosition),
    ];
  },
  tips: changeTips,
  tags: undefined,
  listFigures: undefined,
  hasChart: false,
  next: undefined,
};

/** Like `arbitrage`, but with investment and profit in the base coin, as calculated by the server. */
export const reverseArbitrage: PresentationOf<'reverse_fsa'> = {
  figures: (bot) => {
    const legs = bot.exchangeReverseFSAOrder;
    return [
      investedFigure(bot),
      // In this record, `profit` is the funding.
      profitFigure($st('bot_card_funding'), legs.profit, bot.base),
      yearlyFunding(bot, legs.profitPercent),
      ...yearlyTotal(bot, totalsOf(bot)?.percent),
      ...openProfit(bot, legs.unRealizedProfit, bot.base),
    ];
  },
  tags: undefined,
  listFigures: undefined,
  tips: undefined,
  hasChart: false,
  next: undefined,
};
