import type { TransferResult } from '@/bot/change/transferOfBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { transferableFundsOf } from './transferableFundsOf';
import { transferFunds } from './transferFunds';

/** Adds money to a bot (`in`), or withdraws it. */
export const move = (
  bot: ExchangeOrder,
  direction: 'in' | 'out',
  amount: string,
  money = transferableFundsOf(bot),
) => {
  if (!money) throw new Error('Its money can not move');
  return transferFunds(bot, money, { direction, amount }, { onAccepted: () => {}, onOutcome: () => {} });
};

/** Outcome of a successful transfer. */
export const done: { status: string; reply: TransferResult } = {
  status: 'accepted',
  reply: { state: 'done' },
};
