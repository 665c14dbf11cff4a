// Simulates the card balances in a user's wallet.

import type { CoinBalance } from '../exchange/balances/coinBalances';
import type { Ledger } from '../exchange/ledger';
import { formatMoney, type Money } from '../exchange/money';
import { type Issuer, issuers } from './cards/cards';

/** Groups of the issuers in wallets. The app has to know their `type`: see its `MainGroupTypeEnum`. */
const groups: Record<Issuer, { type: string; title: string }> = {
  card: { type: 'velkor_card', title: 'Visa card' },
  master_card: { type: 'master_card', title: 'Mastercard' },
};

interface CardCoin {
  issuer: Issuer;
  coin: string;
  free: Money;
  /** Held for payments that are not settled yet; still belongs to the user. */
  held: Money;
  /** Zero or negative. */
  debts: Money;
}

/** A user's card balances by issuer and coin. */
export const cardCoinsOf = (ledger: Pick<Ledger, 'holdingsOf'>, userId: string): CardCoin[] => {
  const balances = new Map<string, CardCoin>();
  for (const { ledgerAccount, coin, amount } of ledger.holdingsOf(userId)) {
    // User id, kind, card id and part, such as "1/card/7000101/held". The card's free balance has no part.
    const [, kind, , part] = ledgerAccount.split('/');
    const issuer = issuers.find((candidate) => candidate === kind);
    if (!issuer) continue;
    const balance = balances.get(`${issuer} ${coin}`) ?? { issuer, coin, free: 0n, held: 0n, debts: 0n };
    balances.set(`${issuer} ${coin}`, balance);
    balance[part === 'held' || part === 'debts' ? part : 'free'] += amount;
  }
  return [...balances.values()];
};

/** Card balances as the valuation of wallets expects them. */
export const cardBalancesOf = (ledger: Pick<Ledger, 'holdingsOf'>, userId: string): CoinBalance[] =>
  cardCoinsOf(ledger, userId).map(({ coin, free, held, debts }) => ({
    coin,
    amount: free + held + debts,
    gain: 0n,
  }));

/** Wallet groups, one per issuer. */
export const cardGroupsOf = (ledger: Pick<Ledger, 'holdingsOf'>, userId: string) => {
  const coins = cardCoinsOf(ledger, userId);
  return issuers.map((issuer) => ({
    ...groups[issuer],
    coins: coins
      .filter((entry) => entry.issuer === issuer)
      .map(({ coin, free, held, debts }) => ({
        amount: free + held + debts,
        row: {
          coin,
          assets: formatMoney(free + held),
          debts: formatMoney(debts),
          unrealized_pnl: '0',
          free: formatMoney(free),
          frozen: formatMoney(held),
        },
      })),
  }));
};
