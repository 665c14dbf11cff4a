// Simulates bots that run with the exchange's money.

import type { Bot, Holding, Loan } from '../bots/bot';
import type { ExchangeCore } from '../core';
import { houseAccount } from '../ledger';
import { minOf, zeroIfNegative } from '../money';

const actionsAddingMoney = new Set(['add_position', 'transfer']);

/** Removes the actions from a bot that its loan doesn't allow. */
const restrictActions = (bot: Bot, { allowed, isProfitForExchange }: Loan): Bot => {
  const actions = Object.entries(bot.actions ?? {});
  if (allowed) {
    const allowedActions = actions.filter(([name]) => allowed.includes(name));
    // The withdrawal of profit is not allowed, so the bot must not offer any with `extractable`.
    return { ...bot, actions: Object.fromEntries(allowedActions), extractable: undefined };
  }
  if (isProfitForExchange) {
    // The exchange would also take money that the user has added.
    const allowedActions = actions.filter(([name]) => !actionsAddingMoney.has(name));
    return { ...bot, actions: Object.fromEntries(allowedActions) };
  }
  return bot;
};

/**
 * Opens a bot with money lent by the exchange, which takes it back at the end, less any loss. The user gets the rest: for
 * example, the profit of a grid that was paid with a bonus. With `isProfitForExchange`, for prop trading, the exchange takes
 * everything.
 */
export const openWithLoan = (
  { ledger }: Pick<ExchangeCore, 'ledger'>,
  userId: string,
  loan: Loan,
  open: () => Holding,
): Holding => {
  const { coin, amount, isProfitForExchange } = loan;
  const spot = `${userId}/spot`;
  ledger.move(houseAccount, spot, coin, amount, 'loan');
  try {
    const holding = open();
    const { bot, ledgerAccount, id } = holding;
    holding.loan = loan;
    const repayLoan = () => {
      const remaining = zeroIfNegative(ledger.balance(ledgerAccount, coin));
      const repayment = isProfitForExchange ? remaining : minOf(remaining, amount);
      // Moved through the user's account, as the ledger would otherwise show the repayment as a loss of the bot.
      ledger.move(ledgerAccount, spot, coin, repayment, 'return', id);
      ledger.move(spot, houseAccount, coin, repayment, 'loan', id);
      if (!isProfitForExchange) holding.loan = { ...loan, coveredLoss: amount - repayment };
      // The leader of a copy gets a share of its profit, which is the copy's value above `netDeposits`. The repayment reduces the
      // value, so it also counts as a withdrawal.
      if (holding.following) holding.following.netDeposits -= repayment;
    };
    holding.bot = {
      ...restrictActions(bot, loan),
      close: (options, reason) => {
        bot.close(options, reason);
        // The caller then pays out what remains in the bot's account to the user.
        repayLoan();
      },
    };
    return holding;
  } catch (error) {
    ledger.move(spot, houseAccount, coin, amount, 'loan');
    throw error;
  }
};
