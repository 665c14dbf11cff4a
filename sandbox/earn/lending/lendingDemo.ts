// Creates the simulated loans of the demo account.

import { day, minute } from '../../core/spans';
import type { Holdings } from '../../exchange/bots/holdings';
import type { ExchangeCore } from '../../exchange/core';
import { houseAccount } from '../../exchange/ledger';
import { money } from '../../exchange/money';
import { structuredLoan } from './lendingKind';

interface Loan {
  /** Day on which the loan starts, counted from the account's first day. */
  from: number;
  /** Coin and term in days, such as "BTC-7". */
  product: string;
  /** Coin and amount of the collateral. The loan itself is in USDT. */
  coin: string;
  amount: string;
  /** Selects the size of the loan relative to its collateral: see `modeRules`. Default: steady. */
  mode?: string;
  auto_repay?: boolean;
  /** Day on which the user repays the loan. */
  closed?: number;
  /** Day on which the user collects the collateral after the repayment. */
  collected?: number;
}

// The history of the demo account covers 30 days.
const loans: Loan[] = [
  { from: 2, product: 'BTC-7', coin: 'BTC', amount: '0.02', auto_repay: true, collected: 10 },
  { from: 6, product: 'SOL-30', coin: 'SOL', amount: '25', closed: 14, collected: 14.5 },
  { from: 12.5, product: 'BTC-30', coin: 'BTC', amount: '0.05', auto_repay: true },
  // Repaid, but the collateral isn't collected yet.
  { from: 20.2, product: 'ETH-7', coin: 'ETH', amount: '0.8', auto_repay: true },
  // Overdue since yesterday.
  { from: 22, product: 'ETH-7', coin: 'ETH', amount: '1.2' },
  // Liquidated by a falling price.
  { from: 28.7, product: 'SOL-7', coin: 'SOL', amount: '30', mode: 'high' },
];

/**
 * Schedules the loans of the demo account, from the start of its history. Until `sandboxStart`, each payment from or to its spot
 * account is reversed by another one, so that its free balance doesn't change.
 */
export const playDemoLending = (
  { events, ledger }: ExchangeCore,
  holdings: Holdings,
  userId: string,
  sandboxStart: number,
) => {
  const historyStart = events.now();
  const spot = `${userId}/spot`;
  const takeLoan = ({
    product,
    coin,
    amount,
    mode = 'steady',
    auto_repay = false,
    closed,
    collected,
  }: Loan) => {
    ledger.move(houseAccount, spot, coin, money(amount), 'deposit');
    const { id } = holdings.create(userId, structuredLoan.type, {
      product_id: product,
      amount,
      mode,
      auto_repay,
    });
    let processedCount = ledger.journal.length;
    /** Reverses the loan's latest payments from and to the spot account. */
    const reversePayments = () => {
      if (events.now() > sandboxStart) return;
      // `of`: id of the loan to which an entry belongs.
      const newEntries = ledger.journal.slice(processedCount).filter(({ of }) => of === id);
      for (const entry of newEntries) {
        if (entry.to === spot) ledger.move(spot, houseAccount, entry.coin, entry.amount, 'payment');
        if (entry.from === spot) ledger.move(houseAccount, spot, entry.coin, entry.amount, 'deposit');
      }
      processedCount = ledger.journal.length;
    };
    const act = (action: string) => () => {
      holdings.act(userId, id, action, {});
      reversePayments();
    };
    // Loans are paid out within a minute.
    events.at(events.now() + minute, reversePayments);
    if (closed) events.at(historyStart + closed * day, act('close'));
    // Repaid automatically at the end of the term, which is the last part of the product id, in days.
    else if (auto_repay)
      events.at(events.now() + Number(product.split('-')[1]) * day + minute, reversePayments);
    if (collected) events.at(historyStart + collected * day, act('collect'));
  };
  for (const loan of loans) events.at(historyStart + loan.from * day, () => takeLoan(loan));
};
