import type { Holding } from '../bots/bot';
import type { ExchangeCore } from '../core';
import { houseAccount } from '../ledger';
import { minOf, type Money, zeroIfNegative } from '../money';

export interface Loan {
  coin: string;
  amount: Money;
  /** Profit goes back to the exchange, too. The user can't add own money to such a bot. */
  isAllBack?: boolean;
  /** Actions that the user may take. Set if other actions could withdraw the loan. */
  allowed?: readonly string[];
}

const actionsAddingMoney = new Set(['add_position', 'transfer']);

/** Opens a bot with money lent by the exchange, which takes it back at the end, less any loss. The user gets the rest. */
export const openWithLoan = (
  { ledger }: Pick<ExchangeCore, 'ledger'>,
  userId: string,
  { coin, amount, isAllBack, allowed }: Loan,
  open: () => Holding,
): Holding => {
  const spot = `${userId}/spot`;
  ledger.move(houseAccount, spot, coin, amount, 'loan');
  try {
    const holding = open();
    const { bot, ledgerAccount, id } = holding;
    const actions = Object.entries(bot.actions ?? {});
    const isAllowed = (name: string) =>
      allowed?.includes(name) ?? !(isAllBack && actionsAddingMoney.has(name));
    holding.bot = {
      ...bot,
      actions: Object.fromEntries(actions.filter(([name]) => isAllowed(name))),
      // Without this function, the bot offers no profit for withdrawal.
      ...(allowed && { extractable: undefined }),
      close: (options) => {
        bot.close(options);
        // The caller then pays out what remains in the bot's account to the user.
        const remaining = zeroIfNegative(ledger.balance(ledgerAccount, coin));
        const repayment = isAllBack ? remaining : minOf(remaining, amount);
        // Moved through the user's account, as the ledger would otherwise show the repayment as a loss of the bot.
        ledger.move(ledgerAccount, spot, coin, repayment, 'return', id);
        ledger.move(spot, houseAccount, coin, repayment, 'loan', id);
      },
    };
    return holding;
  } catch (error) {
    ledger.move(spot, houseAccount, coin, amount, 'loan');
    throw error;
  }
};
