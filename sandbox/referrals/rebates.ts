import type { World } from '../core/service';
import { type Core, dollarsOf } from '../exchange/core';
import { practiceCoin, userOf } from '../exchange/futures/position';
import { type Entry, house } from '../exchange/ledger';
import { type Money, times } from '../exchange/money';
import { invitationOf } from './invitations';
import { type Product, products } from './shareCodes';

/** A part of a fee that has come back, in the fee's coin: to whoever has invited its payer, or to the payer. */
export interface Rebate {
  id: string;
  kind: 'rebate' | 'cashback';
  userId: string;
  /** Who has paid the fee, and out of which purse. */
  payer: string;
  ledgerAccount: string;
  product: Product;
  /** Through which code the payer has come. */
  code: string;
  coin: string;
  amount: Money;
  /** In USDT, when it came. */
  worth: Money;
  time: number;
}

/** Pays rebates with each fee of somebody who was invited, by the split of that moment. */
export const payRebates = (core: Core, world: World) => {
  const { ledger } = core;
  const paid: Rebate[] = [];

  const productOf = ({ from, of }: Entry): Product => {
    // The coins of a spot trade move together with its fee.
    const previous = ledger.journal.at(-2);
    if (previous?.why === 'trade' && previous.of === of) return 'spot';
    return from.includes('/holding/') ? 'futuresBots' : 'futures';
  };

  ledger.onEntry((entry) => {
    if (entry.why !== 'fee' || entry.coin === practiceCoin) return;
    const { from: ledgerAccount, coin, amount: fee, time, of } = entry;
    const payer = userOf(ledgerAccount);
    const { code } = invitationOf(world, payer) ?? {};
    if (!code) return;
    const product = productOf(entry);
    const part = times(fee, code.parts[product]);
    const whole = times(fee, products[product].rate);
    const pay = (kind: Rebate['kind'], userId: string, amount: Money) => {
      if (!amount) return;
      ledger.move(house, `${userId}/spot`, coin, amount, kind, of);
      const worth = times(dollarsOf(core, coin, time), amount);
      const about = { payer, ledgerAccount, product, code: code.code, coin, time };
      paid.push({ id: String(paid.length + 1), kind, userId, amount, worth, ...about });
      core.tellBalance(userId);
    };
    pay('rebate', code.userId, whole - part);
    pay('cashback', payer, part);
  });
  return paid as readonly Rebate[];
};
