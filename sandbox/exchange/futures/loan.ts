import type { Holding } from '../bots/bot';
import type { Core } from '../core';
import { house } from '../ledger';
import { least, type Money, positive } from '../money';

export interface Loan {
  coin: string;
  amount: Money;
  /** What the loan has brought goes back with it, so nothing of the user's own may join it. */
  isAllBack?: boolean;
  /** All that the user may do with it until it ends, where anything else could carry the loan away. */
  allowed?: readonly string[];
}

const withOwnMoney = new Set(['add_position', 'transfer']);

/** Lets a user open something with money of the exchange, which takes it back when that ends, as far as it is left. */
export const openWithLoan = (
  { ledger }: Pick<Core, 'ledger'>,
  userId: string,
  { coin, amount, isAllBack, allowed }: Loan,
  open: () => Holding,
): Holding => {
  const spot = `${userId}/spot`;
  ledger.move(house, spot, coin, amount, 'loan');
  try {
    const holding = open();
    const { bot, ledgerAccount, id } = holding;
    const actions = Object.entries(bot.actions ?? {});
    const isAllowed = (name: string) => allowed?.includes(name) ?? !(isAllBack && withOwnMoney.has(name));
    holding.bot = {
      ...bot,
      actions: Object.fromEntries(actions.filter(([name]) => isAllowed(name))),
      ...(allowed && { extractable: undefined }),
      close: (options) => {
        bot.close(options);
        const left = positive(ledger.balance(ledgerAccount, coin));
        const back = isAllBack ? left : least(left, amount);
        // The money goes back the way it came, through the user's account: else the bot would seem to have lost it.
        ledger.move(ledgerAccount, spot, coin, back, 'return', id);
        ledger.move(spot, house, coin, back, 'loan', id);
      },
    };
    return holding;
  } catch (error) {
    ledger.move(spot, house, coin, amount, 'loan');
    throw error;
  }
};
