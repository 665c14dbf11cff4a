import { $num } from '@/base/texts/numbers';
import { countdownUnits } from '@/base/texts/spanText';
import { $st } from '@/base/texts/translate';
import type { PresentationOf, Tip } from '@/bot/card/BotPresentation';
import { isAwaitingTrigger, hasNeverStarted } from '@/bot/card/botState';
import { profitFigure, textFigure } from '@/bot/card/figureTexts';
import { areRangesHidden } from '@/bot/card/pageOfBot';
import { waitingTip } from '@/bot/card/tips';
import { investedFigure } from '@/bot/card/totalFigures';
import { yearly } from '@/bot/card/yearlyFigures';
import { nameOfSignal } from '@/bot/orders/strategyFields';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { heldCoins } from '@/bot/read/heldCoins';
import { isFuturesCopy, isTraderCopy, leverageOfCopy } from '@/bot/read/smartCopyRecord';
import { restoresShares, ruleOf } from '@/bot/rebalance/rule';
import { coinName } from '@/market/pair/coinName';
import { now } from '@/network/clock/now';
import { day, week } from '@/network/clock/spans';

// How the app describes bots that can hold several coins: portfolios (`smart_rebalance`), in which each coin has a share, and
// copies (`smart_copy`). A copy repeats the trades of a trader, or follows an expert's signals, which say when to buy and sell.

/**
 * Coins of a portfolio with the shares from its settings. Empty if these are outdated: after the start, price changes shift the
 * shares, and not every portfolio restores them.
 */
export const coinsWithShares = (bot: ExchangeOrder) => {
  const portfolio = bot.exchangeSROrder;
  if (!portfolio) return [];
  const areSharesCurrent = hasNeverStarted(bot) || restoresShares(ruleOf(portfolio));
  return areSharesCurrent ? heldCoins(portfolio) : [];
};

export const rebalance: PresentationOf<'smart_rebalance'> = {
  figures: (bot) => {
    const record = bot.exchangeSROrder;
    return [
      investedFigure(bot),
      // The profit of rebalancing. Hidden after the end, as it lacks the final sale of all coins, and would look like the result.
      ...(bot.isRunning ? [profitFigure($st('bot_card_realised'), record.profit, bot.quote)] : []),
      yearly(bot, record.totalProfitPercent),
      ...coinsWithShares(bot)
        // The bot's own page lists all of them.
        .slice(0, 3)
        .map(({ base, percent }) =>
          textFigure(
            coinName(base),
            // The leader of a copied bot can hide its settings.
            areRangesHidden(bot) ? undefined : $num(percent, { style: 'percent', precision: 2 }),
          ),
        ),
      // How often the portfolio was rebalanced. Hidden if rebalancing is off, as the server also counts deposits and withdrawals.
      ...(record.rebalanceEnabled
        ? [textFigure($st('bot_card_rebalanced'), $num(record.rebalanceRecordCount))]
        : []),
    ];
  },
  tips: (bot) => {
    if (!isAwaitingTrigger(bot)) return [];
    const waitingCoins = bot.exchangeSROrder.coins.filter((coin) => coin.condition);
    // A portfolio can wait for the prices of several coins, and starts at the first one that is reached. The tip only names a price
    // if there is a single one.
    const [onlyCoin] = waitingCoins.length === 1 ? waitingCoins : [];
    return [
      waitingTip(
        // With 0, the tip names no price.
        onlyCoin?.condition ?? 0,
        { base: onlyCoin?.base ?? bot.base, quote: bot.quote },
        { direction: onlyCoin?.conditionDirection },
      ),
    ];
  },
  hasChart: true,
  // No tags, no choice of fields for list cards, and no countdown to a next event.
  tags: undefined,
  listFigures: undefined,
  next: undefined,
};

/** Warns a week before the right to follow an expert's signals expires. `expiredAt`: -1 and 0 mean never. `time`: current time. */
export const signalTip = (expiredAt: number, time: number): Tip[] => {
  const timeLeft = expiredAt - time;
  if (expiredAt <= 0 || timeLeft >= week) return [];
  if (timeLeft <= 0) return [{ level: 'danger', text: $st('smart_copy_order_expired') }];
  const { days, hours, minutes } = countdownUnits(timeLeft);
  const parts = timeLeft < day ? [hours, minutes] : [days, hours];
  return [{ level: 'warning', text: $st('smart_copy_order_will_expired', { time: parts.join(' ') }) }];
};

export const smartCopy: PresentationOf<'smart_copy'> = {
  tags: (bot) => {
    const record = bot.exchangeSCOrder;
    const isFutures = isFuturesCopy(record);
    const market = isFutures ? [{ text: $st('word_futures') }] : [];
    // Only copies of signals have a leverage and a signal name.
    if (isTraderCopy(record)) return market;
    const leverage = leverageOfCopy(record);
    const signal = nameOfSignal(record.coins[0]?.signal_param);
    return [
      ...market,
      ...(isFutures && leverage ? [{ text: `${$num(leverage)}x` }] : []),
      ...(signal ? [{ text: signal }] : []),
    ];
  },
  figures: (bot) => {
    const record = bot.exchangeSCOrder;
    return [investedFigure(bot), profitFigure($st('bot_card_realised'), record.profit, bot.quote)];
  },
  tips: (bot) => (bot.isRunning ? signalTip(bot.exchangeSCOrder.expiredAt, now()) : []),
  hasChart: false,
  // No choice of fields for list cards, and no countdown to a next event.
  listFigures: undefined,
  next: undefined,
};
