import { $st } from '@/base/texts/translate';
import {
  checkProfitLeft,
  withdrawableProfits,
  withdrawalAmount,
} from '@/bot/change/money/withdrawableProfit';
import { transferOfBot, type TransferResult } from '@/bot/change/transferOfBot';
import { isOrderType } from '@/bot/read/innerRecords';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';
import { mayHaveTransferred } from './trackTransfer';
import type { WithdrawableBot } from './useWithdrawableBots';

/** Reports the outcomes of several withdrawals together. */
const reportTogether = (outcomes: readonly ChangeOutcome<TransferResult>[], requestedCount: number) => {
  // Accepted transfers can also be pending or have failed.
  const doneCount = outcomes.filter(
    (outcome) => outcome.status === 'accepted' && outcome.reply.state === 'done',
  ).length;
  const unknownOutcome = outcomes.find(({ status }) => status === 'unknown');
  const rejection = outcomes.find(({ status }) => status === 'rejected');
  const failure = unknownOutcome ?? rejection;
  // If none has succeeded, the reason replaces "0 of 3 done".
  if (!doneCount && failure) return reportOutcome()(failure);
  // Otherwise, a rejection isn't explained, but an unknown outcome always is.
  if (unknownOutcome) reportOutcome()(unknownOutcome);
  toast($st('profit_release_all_done', { done: doneCount, all: requestedCount }), 4000);
};

/**
 * Withdraws the whole profit of each bot. Sends one request for each, so that a rejected one doesn't stop the others. Returns true
 * if there is nothing to retry.
 */
export const withdrawAllProfits = async (bots: readonly WithdrawableBot[]): Promise<boolean> => {
  const outcomes = await Promise.all(
    bots.flatMap((bot) => {
      const { orderType } = bot;
      if (!isOrderType(orderType)) return [];
      // The whole profit: the server deducts the leader's share.
      const amount = withdrawalAmount(bot.maxAmount);
      const request = { type: 'profit', direction: 'out', amount, coin: bot.coin } as const;
      const limit = checkProfitLeft(bot.orderId, amount);
      // `onOutcome` replaces the message for each single bot.
      return [transferOfBot({ id: bot.orderId, orderType }, request, { limit, onOutcome: () => {} })];
    }),
  );
  void queries.refresh(withdrawableProfits.key);
  reportTogether(outcomes, bots.length);
  return outcomes.every(mayHaveTransferred);
};
