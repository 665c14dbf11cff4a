// Sums up a user's deposits and withdrawals of the day.

import { utcDayStart } from '../../core/clock';
import { usdPriceOf } from '../core';
import type { Exchange } from '../exchange';
import type { Entry } from '../ledger';
import { formatMoney, multiply, sumOf } from '../money';
import { isSpot } from './spotRows';

/** Types of journal entries by which coins from outside or from other users reach the spot account. */
const spotDepositTypes: ReadonlySet<string> = new Set([
  'deposit',
  'purchase',
  'packet_receive',
  'packet_return',
]);

/** Types of entries by which coins leave the account for pending withdrawals: to a chain, or as a deposit of another user. */
const executedWithdrawalTypes: ReadonlySet<string> = new Set(['withdrawal', 'withdrawal_fee', 'deposit']);

/** Rules for the entries of a user. Coins that only move between their accounts are neither deposited nor withdrawn. */
const createEntryRules = (userId: string) => {
  const spotAccount = `${userId}/spot`;
  const isOwn = (ledgerAccount: string) => ledgerAccount.startsWith(`${userId}/`);
  const isOwnSpot = (ledgerAccount: string) => isOwn(ledgerAccount) && isSpot(ledgerAccount);
  /** Everything except the spot account: bots, earn products, futures and cards. */
  const isOwnFinance = (ledgerAccount: string) => isOwn(ledgerAccount) && !isSpot(ledgerAccount);
  return {
    isDeposit: ({ why, to }: Entry) => {
      if (why === 'card_refund') return isOwn(to);
      return to === spotAccount && spotDepositTypes.has(why);
    },
    isWithdrawal: ({ why, from }: Entry) => {
      if (why === 'card_payment') return isOwn(from);
      if (why === 'packet_send') return from === spotAccount;
      return from.startsWith(`${userId}/withdrawal/`) && executedWithdrawalTypes.has(why);
    },
    isFinanceDeposit: ({ why, from, to }: Entry) =>
      isOwnFinance(to) && (isOwnSpot(from) || why === 'card_refund'),
    isFinanceWithdrawal: ({ why, from, to }: Entry) =>
      isOwnFinance(from) && (isOwnSpot(to) || why === 'card_payment'),
  };
};

/** Today's deposits and withdrawals, and the balance at the start of the day. */
export const balancesStatOf = (exchange: Exchange, userId: string) => {
  const { ledger, events } = exchange;
  const today = utcDayStart(events.now());
  const entriesOfDay = ledger.journal.filter(({ time }) => time >= today);
  /** Value of the matching entries, each at the price of its time. */
  const valueOf = (isMatching: (entry: Entry) => boolean) =>
    sumOf(entriesOfDay.filter(isMatching), ({ coin, amount, time }) =>
      multiply(usdPriceOf(exchange, coin, time), amount),
    );
  const { isDeposit, isWithdrawal, isFinanceDeposit, isFinanceWithdrawal } = createEntryRules(userId);
  const dayStart = exchange.dayStartOf(userId);
  return {
    today_deposit_withdraw: {
      deposit_in_usd: formatMoney(valueOf(isDeposit)),
      withdraw_in_usd: formatMoney(valueOf(isWithdrawal)),
      finance_deposit_in_usd: formatMoney(valueOf(isFinanceDeposit) - valueOf(isFinanceWithdrawal)),
    },
    today_init_balances: {
      total_in_usd: formatMoney(dayStart?.all ?? 0n),
      trade_total_in_usd: formatMoney(dayStart?.spot ?? 0n),
      finance_total_in_usd: formatMoney(
        (dayStart?.bots ?? 0n) + (dayStart?.futures ?? 0n) + (dayStart?.cards ?? 0n),
      ),
    },
  };
};
