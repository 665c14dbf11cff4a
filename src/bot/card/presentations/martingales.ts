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
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { MTGCoinScaleType } from '@/bot/terms';
import { defineRecord, numbersOrZero } from '@/network/answer/fields';
import { leverageTag, trendTag } from './directionTags';

// Martingales trade in rounds: they open a position, buy more if the price moves against it (safety orders), and close it at a
// profit. Then the next round begins.

/** Futures martingales have one set of rules per bot. */
const readRules = defineRecord(numbersOrZero('leverage', 'safety_orders'));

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
    const { leverage } = readRules(botData(bot));
    return [
      ...directionTag(bot.exchangeMTGFuturesOrder?.trend),
      ...(leverage ? [leverageTag(leverage)] : []),
    ];
  },
  figures: (bot) => {
    const record = bot.exchangeMTGOrder;
    // Coins can have different rules, so those of a coin are only shown if it is the only one.
    const [coin] = record.isMulti ? [] : record.coins;
    const data = botData(bot);
    const rules = readRules(data);
    const orders = coin?.safetyOrders || rules.safety_orders;
    // Number of safety orders. For custom price steps, the server's count includes the first order of a round.
    const steps = coin?.priceScaleType === MTGCoinScaleType.custom ? orders - 1 : orders;
    // A single coin can have its own take-profit, which replaces that of the bot.
    const [coinRules] = record.isMulti ? [] : coinsIn(data);
    const otherProfit = otherProfitFigure(bot, record.unRealizedProfit, bot.quote);
    // While the bot runs, this is the profit of the open round. Afterwards it is usually 0, and then omitted. Only funding fees that
    // belong to no round can remain.
    const hasOtherProfit = bot.isRunning || otherProfit.tone !== 'plain';
    return [
      investedFigure(bot),
      profitFigure($st('bot_card_rounds_profit'), record.profit, bot.quote),
      yearlyRounds(bot, record.profitPercent),
      ...yearlyTotal(bot, record.totalProfitPercent),
      textFigure($st('bot_card_rounds'), $num(record.roundCount)),
      textFigure($st('martingale_take_profit'), roundProfitText({ ...data, ...coinRules })),
      textFigure($st('bot_card_steps'), steps ? $num(steps) : undefined),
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
