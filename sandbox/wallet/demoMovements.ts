// Creates the simulated deposits and withdrawals of the demo account.

import { friendId } from '../account/accounts';
import { day } from '../core/spans';
import type { ExchangeCore } from '../exchange/core';
import { houseAccount } from '../exchange/ledger';
import { money } from '../exchange/money';
import { type ChainCoin, chainCoinOf, chainCoins } from './chainCoins';
import { memoFor } from './chains';
import type { DepositOutcome, Movements, WithdrawalOutcome } from './movements';

// `day`: days after the account's first day. `code`: coin and network. `end`: final status, explained in `movements.ts`.
const deposits: [day: number, code: string, amount: string, end: DepositOutcome][] = [
  [2, 'USDT_TRC20', '490', 'CONFIRMED'],
  [11, 'USDT_ERC20', '120', 'RETURNED'],
  [17, 'USDC_ERC20', '80', 'ABNORMAL'],
  [21, 'XRP_XRP', '300', 'RISKY'],
  [26, 'ETH_ERC20', '0.5', 'TR_IRREGULAR'],
  [29, 'USDT_TRC20', '60', 'CHECKING'],
];
const withdrawals: [day: number, code: string, amount: string, end: WithdrawalOutcome, reason?: string][] = [
  [5, 'USDT_TRC20', '400', 'FINISHED'],
  [12, 'USDT_BEP20', '30', 'REJECTED', 'riskyAccount'],
  [15, 'USDT_ERC20', '40', 'FAILED', 'systemBusy'],
  [18, 'USDT_TRC20', '25', 'RARUDA_REJECTED'],
  [23, 'USDT_ERC20', '25', 'TR_EXCEPTION', 'invalidAddress'],
  [28, 'USDT_TRC20', '100', 'SHORTAGE'],
];

/** Prizes of promotions. */
const prizes = [
  ['USDT', '10'],
  ['DOGE', '21'],
] as const;

const entryOf = (code: string): ChainCoin => {
  const entry = chainCoinOf(code);
  if (!entry) throw new Error(`The wallet has no ${code}`);
  return entry;
};

/**
 * Deposits, withdrawals and prizes of the demo account. They leave its available USDT unchanged: 490 deposited and 10 won, 400
 * withdrawn and 100 frozen by the "SHORTAGE". Other deposits aren't credited, other withdrawals are returned.
 */
export const playDemoMovements = ({ events, ledger }: ExchangeCore, movements: Movements, userId: string) => {
  const start = events.now();
  // Memos can only be created for user ids, not for an owner such as "a friend".
  const addressOf = ({ chain }: ChainCoin, owner: string) => ({
    address: chain.addressFor(owner),
    tag: chain.hasMemo ? memoFor(userId) : '',
  });
  const afterDays = (days: number, act: () => void) => events.at(start + days * day, act);

  // Adds the deposits that the ledger already contains to the wallet's history.
  for (const { why, to, coin, amount } of ledger.journal) {
    const entry = chainCoins.find((candidate) => candidate.coin === coin);
    if (why === 'deposit' && to === `${userId}/spot` && entry)
      movements.noteDeposit({ userId, entry, amount, ...addressOf(entry, userId) });
  }
  for (const [days, code, amount, outcome] of deposits)
    afterDays(days, () => {
      const entry = entryOf(code);
      movements.deposit({ userId, entry, amount: money(amount), ...addressOf(entry, userId) }, outcome);
    });
  // For the friend, the second test account.
  afterDays(1, () => {
    const entry = entryOf('USDT_TRC20');
    const incoming = { userId: friendId, entry, amount: money('1500'), ...addressOf(entry, friendId) };
    movements.deposit(incoming);
  });
  afterDays(3, () => {
    // The last argument is an id for prizes, and the type of the payment for grants.
    for (const [coin, amount] of prizes)
      ledger.move(houseAccount, `${userId}/spot`, coin, money(amount), 'prize', coin);
    ledger.move(
      houseAccount,
      `${userId}/spot`,
      'LINK',
      money('0.35'),
      'grant',
      'grant_user_reward_or_compensation',
    );
  });
  for (const [days, code, amount, outcome, reason] of withdrawals)
    afterDays(days, () => {
      const entry = entryOf(code);
      const request = { userId, entry, amount: money(amount), ...addressOf(entry, 'a friend') };
      movements.withdraw(request, outcome, reason);
    });
  afterDays(25, () => {
    const entry = entryOf('USDT_TRC20');
    const request = { userId, entry, amount: money('35'), ...addressOf(entry, 'a friend') };
    const { id } = movements.withdraw(request);
    movements.cancel(userId, id);
  });
};
