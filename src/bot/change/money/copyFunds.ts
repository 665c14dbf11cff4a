import { of } from 'rxjs';
import { botData } from '@/bot/card/botState';
import type { BotOf } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { CopyBotOrderFollowType } from '@/bot/terms';
import { maxWithdrawable } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { TransferableFunds } from './TransferableFunds';

// A copy bot runs the same strategies as the lead trader whom the user follows. The user chooses how it divides its money:
// - `FIX_RATIO`: the running strategies share all of it.
// - `FIX_AMOUNT`: each strategy gets a fixed amount, and the rest is kept for the next one.

/** Whether the running strategies share all money. Without any, it is kept for the next one. */
const strategiesShareAll = (bot: BotOf<'copy_bot'>): boolean => {
  // Lead traders' own bots have the same type, but follow nobody.
  if (!isFollow(bot)) return false;
  const hasRunningStrategies = bot.exchangeCopyBotOrder.running_order_quote_investment > 0;
  return hasRunningStrategies && botData(bot).follow_type === CopyBotOrderFollowType.FIX_RATIO;
};

/** Investment as on the bot's card. If the record lacks it, it is calculated. */
const investmentOfCopy = (bot: BotOf<'copy_bot'>) => {
  const {
    group_info: group,
    running_order_quote_investment: runningInvestment,
    usable_quote_amount: unusedFunds,
  } = bot.exchangeCopyBotOrder;
  if (group.quote_type_investment && group.quote_type === bot.quote) return group.quote_type_investment;
  // The unused funds belong to the running strategies, so the server has already included them in `runningInvestment`.
  if (strategiesShareAll(bot)) return runningInvestment;
  return new SafeDecimal(runningInvestment).plus(unusedFunds).toFixed();
};

/** Funds that users can add to a running copy bot, and withdraw from it. */
export const copyFunds = (bot: BotOf<'copy_bot'>): TransferableFunds => ({
  // The server's name for the investment in copy bots. For other bots, it is "investment".
  type: 'invest',
  invested: investmentOfCopy(bot),
  // If the running strategies share all money, a withdrawal takes it out of them. The app doesn't know their maximum, so the user
  // can try any amount.
  requestMax: strategiesShareAll(bot)
    ? undefined
    : () => of(maxWithdrawable.read(bot.exchangeCopyBotOrder.usable_quote_amount)),
});
