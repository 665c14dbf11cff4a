import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { PresentationOf, Tag, Tip } from '@/bot/card/BotPresentation';
import { botData, isAwaitingTrigger, isPaused } from '@/bot/card/botState';
import { otherProfitFigure, profitFigure, textFigure } from '@/bot/card/figureTexts';
import { isCopiedStrategy } from '@/bot/card/pageOfBot';
import { pausedTip, waitingTip } from '@/bot/card/tips';
import { investedFigure } from '@/bot/card/totalFigures';
import { yearlyRounds, yearlyTotal } from '@/bot/card/yearlyFigures';
import { coinsIn } from '@/bot/martingale/fromOrder';
import { roundProfitText } from '@/bot/martingale/roundProfit';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { MTGCoinScaleType } from '@/bot/terms';
import { defineRecord, numbersOrZero } from '@/network/answer/fields';
import { leverageTag, trendTag } from './directionTags';

// Martingales trade in rounds: they open a position, buy more if the price moves against it (safety orders), and close it at a
// profit. Then the next round begins.

type MartingaleBot = BotOf<'martingale' | 'futures_martingale'>;

/** Settings that futures martingales have once per bot. Spot martingales have no leverage, and safety orders per coin. */
const readFuturesSettings = defineRecord(numbersOrZero('leverage', 'safety_orders'));

/**
 * Number of safety orders per round. That of a spot martingale is only known for a single coin, as several coins can have different
 * ones. 0 if unknown.
 */
const safetyOrdersOf = (bot: MartingaleBot): number => {
  const { isMulti, coins } = bot.exchangeMTGOrder;
  const [onlyCoin] = isMulti ? [] : coins;
  const count = onlyCoin?.safetyOrders || readFuturesSettings(botData(bot)).safety_orders;
  // For custom price steps, the server's count includes the first order of a round.
  return onlyCoin?.priceScaleType === MTGCoinScaleType.custom ? count - 1 : count;
};

/** Take-profit per round, such as "2%". If a single coin has its own one, it replaces that of the bot. */
const takeProfitText = (bot: MartingaleBot): string | undefined => {
  const data = botData(bot);
  const [onlyCoin] = bot.exchangeMTGOrder.isMulti ? [] : coinsIn(data);
  return roundProfitText({ ...data, ...onlyCoin });
};

const directionTag = (trend: string | undefined): Tag[] =>
  trend === 'long' || trend === 'short' ? [trendTag(trend)] : [];

/** Several coins have several trigger prices. `waitingTip` then gets 0, and names none of them. */
const triggerTip = (
  bot: ExchangeOrder,
  coins: readonly { condition: number; condition_direction?: string }[],
): Tip => {
  const [coin] = coins.length === 1 ? coins : [];
  return waitingTip(coin?.condition ?? 0, bot, { direction: coin?.condition_direction });
};

/** Spot and futures martingales, with one or several coins. */
export const martingale: PresentationOf<'martingale' | 'futures_martingale'> = {
  tags: (bot) => {
    const { leverage } = readFuturesSettings(botData(bot));
    return [
      ...directionTag(bot.exchangeMTGFuturesOrder?.trend),
      ...(leverage ? [leverageTag(leverage)] : []),
    ];
  },
  figures: (bot) => {
    const record = bot.exchangeMTGOrder;
    const safetyOrders = safetyOrdersOf(bot);
    // While the bot runs, this is the profit of the open round. Afterwards, only funding fees that belong to no round can remain.
    const otherProfit = otherProfitFigure(bot, record.unRealizedProfit, bot.quote);
    // Only amounts that are displayed as 0 have no colour.
    const isDisplayedAsZero = otherProfit.tone === 'plain';
    const hasOtherProfit = bot.isRunning || !isDisplayedAsZero;
    return [
      investedFigure(bot),
      profitFigure($st('bot_card_rounds_profit'), record.profit, bot.quote),
      yearlyRounds(bot, record.profitPercent),
      ...yearlyTotal(bot, record.totalProfitPercent),
      textFigure($st('bot_card_rounds'), $num(record.roundCount)),
      textFigure($st('martingale_take_profit'), takeProfitText(bot)),
      textFigure($st('bot_card_steps'), safetyOrders ? $num(safetyOrders) : undefined),
      ...(hasOtherProfit ? [otherProfit] : []),
    ];
  },
  tips: (bot) => {
    if (isPaused(bot)) return [pausedTip()];
    // Only futures martingales have this record, in addition to `exchangeMTGOrder`.
    const futures = bot.exchangeMTGFuturesOrder;
    if (isAwaitingTrigger(bot)) return [triggerTip(bot, futures?.portfolio ?? bot.exchangeMTGOrder.coins)];
    if (!bot.isRunning || !futures) return [];
    const { risk_status, margin_status, isWaitingForUser } = futures;
    // HOLDING: the bot was stopped by its risk limit.
    if (risk_status === 'HOLDING' || margin_status === 'INSUFFICIENT')
      return [{ level: 'danger', text: $st('bot_card_margin_low'), action: 'margin' }];
    // Strategies of a copy bot wait for its leader.
    return isWaitingForUser && !isCopiedStrategy(bot)
      ? [{ level: 'hint', text: $st('bot_card_opens_by_hand'), action: 'openRound' }]
      : [];
  },
  listFigures: undefined,
  hasChart: false,
  next: undefined,
};
