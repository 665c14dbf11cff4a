// Simulates bots that run with the exchange's money.

import type { Holding, Loan } from '../bots/bot';
import type { ExchangeCore } from '../core';
import { houseAccount } from '../ledger';
import { minOf, zeroIfNegative } from '../money';

const actionsAddingMoney = new Set(['add_position', 'transfer']);

/**
 * Opens a bot with money lent by the exchange, which takes it back at the end, less any loss. The user gets the rest: for example,
 * the profit of a grid that was paid with a bonus. With `isProfitForExchange`, for prop trading, the exchange takes everything.
 */
export const openWithLoan = (
  { ledger }: Pick<ExchangeCore, 'ledger'>,
  userId: string,
  loan: Loan,
  open: () => Holding,
): Holding => {
  const { coin, amount, isProfitForExchange, allowed } = loan;
  const spot = `${userId}/spot`;
  ledger.move(houseAccount, spot, coin, amount, 'loan');
  try {
    const holding = open();
    const { bot, ledgerAccount, id } = holding;
    holding.loan = loan;
    const actions = Object.entries(bot.actions ?? {});
    const isAllowed = (name: string) => {
      if (allowed) return allowed.includes(name);
      // With `isProfitForExchange`, the exchange would also take money that the user has added.
      return !isProfitForExchange || !actionsAddingMoney.has(name);
    };
    holding.bot = {
      ...bot,
      actions: Object.fromEntries(actions.filter(([name]) => isAllowed(name))),
      // Without this function, the bot offers no profit for withdrawal.
      ...(allowed && { extractable: undefined }),
      close: (options, reason) => {
        bot.close(options, reason);
        // The caller then pays out what remains in the bot's account to the user.
        const remaining = zeroIfNegative(ledger.balance(ledgerAccount, coin));
        const repayment = isProfitForExchange ? remaining : minOf(remaining, amount);
        // Moved through the user's account, as the ledger would otherwise show the repayment as a loss of the bot.
        ledger.move(ledgerAccount, spot, coin, repayment, 'return', id);
        ledger.move(spot, houseAccount, coin, repayment, 'loan', id);
        if (!isProfitForExchange) holding.loan = { ...loan, coveredLoss: amount - repayment };
        // If the bot is a copy, its leader gets a share of the profit. The repayment must not reduce that profit like a loss.
        if (holding.following) holding.following.netDeposits -= repayment;
      },
    };
    return holding;
  } catch (error) {
    ledger.move(spot, houseAccount, coin, amount, 'loan');
    throw error;
  }
};
