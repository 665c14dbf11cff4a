// Simulates the rebates for fees of invited users.

import type { World } from '../../core/service';
import { type ExchangeCore, usdPriceOf } from '../../exchange/core';
import { demoCoin, userOf } from '../../exchange/futures/position';
import { type Entry, houseAccount } from '../../exchange/ledger';
import { type Money, multiply } from '../../exchange/money';
import { invitationOf } from './invitations';
import { type Product, products } from './shareCodes';

/** Part of a fee that is paid back in the same coin, to its payer or to the user who invited the payer. */
export interface Rebate {
  id: string;
  kind: 'rebate' | 'cashback';
  /** Recipient: the payer of the fee for a cashback, the user who invited the payer for a rebate. */
  userId: string;
  /** User who paid the fee, and the charged ledger account. */
  payer: string;
  ledgerAccount: string;
  product: Product;
  /** Share code with which the payer joined. */
  code: string;
  coin: string;
  amount: Money;
  /** Value in USDT at the time of payment. */
  worth: Money;
  time: number;
}

/**
 * Pays rebates for all fees of invited users, at the current rates of their share codes. Returns the list of rebates, to which
 * later ones are added.
 */
export const payRebates = (core: ExchangeCore, world: World) => {
  const { ledger } = core;
  const rebates: Rebate[] = [];

  const productOf = ({ from, of }: Entry): Product => {
    // A spot fee directly follows the trade of the same order, whose id is `of`. Futures bots pay from accounts of their own.
    const previous = ledger.journal.at(-2);
    if (previous?.why === 'trade' && previous.of === of) return 'spot';
    return from.includes('/holding/') ? 'futuresBots' : 'futures';
  };

  ledger.onEntry((entry) => {
    // Fees in demo money earn no rebates.
    if (entry.why !== 'fee' || entry.coin === demoCoin) return;
    const { from: ledgerAccount, coin, amount: fee, time, of } = entry;
    const payer = userOf(ledgerAccount);
    const { code } = invitationOf(world, payer) ?? {};
    if (!code) return;
    const product = productOf(entry);
    // `parts` are the shares of the fee that the code's owner passes on to invited users.
    const cashback = multiply(fee, code.parts[product]);
    const totalRebate = multiply(fee, products[product].rate);
    const pay = (kind: Rebate['kind'], userId: string, amount: Money) => {
      if (!amount) return;
      ledger.move(houseAccount, `${userId}/spot`, coin, amount, kind, of);
      const worth = multiply(usdPriceOf(core, coin, time), amount);
      const details = { payer, ledgerAccount, product, code: code.code, coin, time };
      rebates.push({ id: String(rebates.length + 1), kind, userId, amount, worth, ...details });
      core.tellBalance(userId);
    };
    pay('rebate', code.userId, totalRebate - cashback);
    pay('cashback', payer, cashback);
  });
  return rebates as readonly Rebate[];
};
