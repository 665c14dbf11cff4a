import { map, of, switchMap } from 'rxjs';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { expectUnchanged, isSame } from '@/change/precondition';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { investedCoinOf } from '@/earn/dual/figures';
import { refreshDual } from '@/earn/dual/refreshDual';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { ServerQuery } from '@/network/query/cache';
import { cancelPending } from '@/order/submit/cancelPending';
import { BCBotApi, DCAutoApi, type DualTrade, type TransferDirection } from './autoRequests';
import { botLockKey } from './autoState';
import { DCTransferType, type DualAutoBotOrder } from './autoTerms';
import { changeBot, expectSameRound } from './changeDualBot';

// Transfers into and out of a running dual bot, which makes one dual investment after another. Each investment is a round with a
// fixed end. Transfers wait for the end of the current round. Until then, the bot's record contains the transfer (`transfer_bill`);
// afterwards, the bot's trades do.

/** Minimum and maximum transfer into or out of a bot, in the coin that was invested first. */
export const transferLimits = (direction: TransferDirection, id: string) =>
  ({
    key: ['earnDual', 'transferLimits', direction, id],
    queryFn: () => DCAutoApi.transferLimits(direction, id),
  }) satisfies ServerQuery<unknown>;

/**
 * Finds a transfer after its response was lost. It is among the trades once the round has ended, with the id of its request. Until
 * then, only the bot's record contains it, without that id.
 */
const findTransfer = (direction: TransferDirection, id: string, amount: string, sentRequest: SentRequest) => {
  const type = direction === 'in' ? DCTransferType.transfer_in : DCTransferType.transfer_out;
  return DCAutoApi.order(id).pipe(
    switchMap(({ transfer_bill: bill }) => {
      if (bill?.type === type && isSame(bill.amount, amount))
        // The bill doesn't name its request. An error keeps the outcome unknown.
        throw new Error('Another device may have requested this transfer');
      return BCBotApi.trade(id).pipe(
        map(({ list }) =>
          findCreatedRecord(
            list,
            sentRequest,
            // Trades have no ids, so their times are used instead.
            { id: 'time', requestId: 'client_order_id', time: 'time' },
            { type, amount },
          ),
        ),
      );
    }),
  );
};

/** Key that identifies a repeated transfer. */
export const botTransferDedupeKeyOf = (
  direction: TransferDirection,
  id: string,
  amount: string | undefined,
) => ({
  id,
  way: direction,
  amount,
});

/** Transfers money into or out of a bot at the end of its current round. */
export const transferDualBot = (
  direction: TransferDirection,
  bot: DualAutoBotOrder,
  amount: string,
): Promise<ChangeOutcome> => {
  const { coin } = investedCoinOf(bot, bot.origin_dual_type);
  const coinName = SymbolDataProvider.getCoinDisplay(coin);
  const amountText = $num(amount, { precision: 8, coin: coinName });
  return change({
    lockKey: botLockKey(bot.hm_order_id),
    kind: 'earn.transferDualBot',
    choice: { id: bot.hm_order_id, way: direction, amount },
    // The form has shown the end of the current round as the time of the transfer. In another round, it would be later.
    precondition: expectSameRound(bot),
    dedupeBy: (choice) => botTransferDedupeKeyOf(choice.way, choice.id, choice.amount),
    steps: (choice, { send }) =>
      send<unknown>(
        (requestId) => DCAutoApi.transfer(choice.way, choice.id, choice.amount, requestId),
        (sentRequest) => findTransfer(choice.way, choice.id, choice.amount, sentRequest),
      ),
    onOutcome: (outcome) => {
      refreshDual();
      const transfer = $st(direction === 'in' ? 'dual_bot_add' : 'dual_bot_take_out');
      reportOutcome($st('dual_bot_transfer_pending', { transfer, amount: amountText }))(outcome);
    },
  });
};

const pendingTransferOf = ({ transfer_bill: bill }: DualAutoBotOrder) => ({
  type: bill?.type,
  amount: bill?.amount,
});

/** Cancels a pending transfer into or out of a bot. */
export const cancelDualTransfer = (bot: DualAutoBotOrder) => {
  const { hm_order_id, hm_order_type, transfer_bill: bill, current_invest: round } = bot;
  const direction = bill?.type === DCTransferType.transfer_out ? 'out' : 'in';
  /** Whether a trade of the bot is the transfer that should be cancelled. */
  const isExecutedTransfer = ({ type, amount, time }: DualTrade, { since }: SentRequest) => {
    // The transfer was pending during the current round, so trades before that are other transfers. If the start of the round is
    // unknown, only trades after the request to cancel count.
    const pendingSince = round?.create_time ?? since;
    return type === bill?.type && isSame(bill.amount, amount) && time > pendingSince;
  };
  /** Undefined while the transfer is pending. Afterwards, it is among the trades if it was executed, and else was cancelled. */
  const wasCancelled = (sentRequest: SentRequest) =>
    DCAutoApi.order(hm_order_id).pipe(
      switchMap((latest) => {
        if (latest.transfer_bill?.type) return of(undefined);
        return BCBotApi.trade(hm_order_id).pipe(
          map(({ list }) => !list.some((trade) => isExecutedTransfer(trade, sentRequest))),
        );
      }),
    );
  return changeBot(
    bot,
    {
      kind: 'earn.transferDualBot',
      choice: { cancelled: bill },
      // The request names the bot only: it would cancel whichever transfer is waiting.
      precondition: expectUnchanged({
        displayed: pendingTransferOf(bot),
        load: () => DCAutoApi.order(hm_order_id).pipe(map(pendingTransferOf)),
        // If it is gone, `cancelPending` finds out whether it was executed or cancelled.
        isStillAcceptable: (current, displayed) => !current.type || isSame(current, displayed),
      }),
      successText: $st(`dual_auto_transfer_${direction}_cancel_success`),
    },
    (tools) =>
      cancelPending(tools, {
        request: (requestId) => DCAutoApi.cancelTransfer(hm_order_id, hm_order_type, requestId),
        wasCancelled,
        tooLate: () => $st('dual_bot_transfer_late'),
      }),
  );
};
