import { defer, firstValueFrom, map, of, switchMap } from 'rxjs';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { botOrders } from '@/bot/live/botOrders';
import { change, type ChangeTools } from '@/change/change';
import { expectUnchanged, isSame, noPrecondition, type Precondition } from '@/change/precondition';
import type { ChangeVariant } from '@/change/recovery/changeKinds';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { dualBot } from '@/earn/dual/dualQueries';
import { sideOf } from '@/earn/dual/figures';
import { reportRedeemed } from '@/earn/dual/orders/redeemEarly';
import { type Redeemed, redeemSteps } from '@/earn/dual/orders/redeemSteps';
import { refreshDual } from '@/earn/dual/refreshDual';
import type { Inputs } from '@/earn/dual/strategies/fields';
import { strategies } from '@/earn/dual/strategies/strategies';
import { reportNewTerm } from '@/earn/staking/reportNewTerm';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { cancelPending } from '@/order/submit/cancelPending';
import { BCBotApi, DCAutoApi, type DualTrade, type TransferDirection } from './autoRequests';
import {
  botLockKey,
  checkOrderCloseable,
  isClosed,
  isRedeemed,
  isRestartable,
  latestRoundEnd,
} from './autoState';
import { DCTransferType, type DualAutoBotOrder, type DualAutoConf } from './autoTerms';
import { confirmClose } from './confirmClose';

// Changes of a running bot, which makes one investment ("round") after another. Each change is sent once: after a lost response,
// the bot's record shows whether it succeeded.

/**
 * Precondition of changes that depend on some values of the bot. `bot`: the record that the form displayed, from `dualBot`, as
 * entries of lists can lack some settings.
 */
const expectSame = (bot: DualAutoBotOrder, valuesOf: (bot: DualAutoBotOrder) => unknown) =>
  expectUnchanged({
    displayed: bot,
    load: () => defer(() => queries.fetch({ ...dualBot(bot.hm_order_id), staleTime: 0 })),
    // The server's rejection informs the user that the bot has closed.
    isStillAcceptable: (latest) => isClosed(latest) || isSame(valuesOf(latest), valuesOf(bot)),
  });
/** The forms for transfers and redemptions name the end of the current round. */
const expectSameRound = (bot: DualAutoBotOrder) =>
  expectSame(bot, ({ current_invest: round }) => round?.expire_time);

interface Change {
  /**
   * A change and its reversal have the same kind and different choices. After one of them succeeds, a lost request of the other no
   * longer counts, and repeating it is a new request.
   */
  kind: ChangeVariant;
  /** The user's input, without the bot. */
  choice: unknown;
  precondition: Precondition;
  successText: string;
}
/** Runs a change that sends the user's input unchanged and reports success with a fixed text. Others call `change` directly. */
const changeBot = (
  { hm_order_id }: DualAutoBotOrder,
  { kind, choice, precondition, successText }: Change,
  steps: (tools: ChangeTools) => Promise<unknown>,
): Promise<ChangeOutcome> =>
  change({
    lockKey: botLockKey(hm_order_id),
    kind,
    choice: { hm_order_id, choice },
    precondition,
    steps: (_, tools) => steps(tools),
    onOutcome: (outcome) => {
      refreshDual();
      reportOutcome(successText)(outcome);
    },
  });

/**
 * Reads the current state of a bot, and updates the lists of bots: this service pushes nothing, so they would offer outdated
 * actions until their next request.
 */
const readState = async (id: string): Promise<DualAutoBotOrder> => {
  const latest = await firstValueFrom(DCAutoApi.order(id));
  const { strategy_state, true_strategy_state, sub_state, prepare_state } = latest;
  const state = { strategy_state, true_strategy_state, sub_state, prepare_state };
  const cachedOrder = botOrders.get(id);
  // `apply` merges these fields into the stored record, which keeps its others.
  if (cachedOrder) botOrders.apply({ ...cachedOrder, originOrderData: { hm_order_data: state } });
  return latest;
};

/**
 * Closes a bot at the end of its current investment. The user confirms the date of the payout, and confirms again if the next
 * investment has started meanwhile. If it starts while the request is sent, the new date is reported afterwards.
 */
export const closeDualBot = (bot: DualAutoBotOrder) => {
  const { hm_order_id, hm_order_type, copy_from, share_ratio } = bot;
  // An unknown share can be above 0.
  const mayPayLeader = Boolean(copy_from) && Number(share_ratio) !== 0;
  const read = () => DCAutoApi.order(hm_order_id);
  const readEnd = async () => latestRoundEnd(await readState(hm_order_id));
  return change<string, number | undefined>({
    lockKey: botLockKey(hm_order_id),
    kind: 'earn.endDualBot',
    choice: 'close',
    precondition: noPrecondition('asks again if the current investment has changed'),
    steps: async (_, { askUser, send }) => {
      let confirmedEnd: number | undefined;
      let currentEnd = latestRoundEnd(bot);
      do {
        confirmedEnd = currentEnd;
        await askUser(confirmClose(confirmedEnd, mayPayLeader));
        currentEnd = await readEnd();
      } while (!Object.is(currentEnd, confirmedEnd));
      await send<unknown>(
        (requestId) => DCAutoApi.close(hm_order_id, hm_order_type, requestId),
        // A bot that is closing can't be closed again.
        () => read().pipe(map((latest) => (checkOrderCloseable(latest) ? undefined : latest))),
      );
      const finalEnd = await readEnd().catch(() => confirmedEnd);
      // Undefined unless the next investment has started since the confirmation.
      return finalEnd === confirmedEnd ? undefined : finalEnd;
    },
    onOutcome: (outcome) => {
      refreshDual();
      const newEnd = outcome.status === 'accepted' && outcome.reply;
      if (newEnd) reportNewTerm(newEnd);
      else reportOutcome($st('dual_bot_ending'))(outcome);
    },
  });
};

/** Cancels a pending close. */
export const resumeDualBot = (bot: DualAutoBotOrder) =>
  changeBot(
    bot,
    {
      kind: 'earn.endDualBot',
      choice: 'resume',
      precondition: noPrecondition('keeps the bot running as it is'),
      successText: $st('dual_bot_resumed'),
    },
    async (tools) => {
      await cancelPending(tools, {
        request: (requestId) => DCAutoApi.cancelClose(bot.hm_order_id, bot.hm_order_type, requestId),
        // True if the close was cancelled, false if it is too late, `undefined` while it is still pending.
        isCalledOff: () =>
          DCAutoApi.order(bot.hm_order_id).pipe(
            map((latest) => (isRestartable(latest) ? undefined : checkOrderCloseable(latest))),
          ),
        tooLate: () => $st('bot_order_cancel_fail_by_order_canceled_already'),
      });
      await readState(bot.hm_order_id).catch(() => undefined);
    },
  );

/** Settings that apply from the next round. */
const nextConfOf = ({ hm_order_conf, prepare_conf }: DualAutoBotOrder): DualAutoConf => ({
  ...hm_order_conf,
  ...prepare_conf,
});

/** Changes a bot's criteria for products, from its next investment on. `bot` is the record that the form displayed. */
export const adjustDualBot = (bot: DualAutoBotOrder, inputs: Inputs): Promise<ChangeOutcome> => {
  const { hm_order_id, hm_order_type, sub_order_type } = bot;
  const { fields, inputsOf, changesOf } = strategies[sub_order_type];
  const currentInputs = inputsOf(nextConfOf(bot));
  const displayedInputs: Inputs = Object.fromEntries(
    fields.map(({ name }) => [name, currentInputs[name] ?? '']),
  );
  return change({
    lockKey: botLockKey(hm_order_id),
    kind: 'earn.adjustDualBot',
    choice: { ...displayedInputs, ...inputs },
    precondition: expectSame(bot, nextConfOf),
    steps: async (mergedInputs, { send }) => {
      const conf = changesOf(mergedInputs);
      const isAlreadyApplied = (latest: DualAutoBotOrder) =>
        Object.entries(conf).every(([key, expectedValue]) =>
          isSame(
            Object.entries(nextConfOf(latest)).find(([confKey]) => confKey === key)?.[1] ?? '',
            expectedValue,
          ),
        );
      return send<unknown>(
        (requestId) =>
          DCAutoApi.modifyParams({ hm_order_id, hm_order_type, sub_order_type, conf }, requestId),
        () =>
          DCAutoApi.order(hm_order_id).pipe(map((latest) => (isAlreadyApplied(latest) ? latest : undefined))),
      );
    },
    onOutcome: (outcome) => {
      refreshDual();
      reportOutcome($st('dual_auto_adjust_params_submit_success'))(outcome);
    },
  });
};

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
  way: TransferDirection,
  bot: DualAutoBotOrder,
  amount: string,
): Promise<ChangeOutcome> => {
  const { coin } = sideOf(bot, bot.origin_dual_type);
  const coinName = SymbolDataProvider.getCoinDisplay(coin);
  const amountText = $num(amount, { precision: 8, coin: coinName });
  return change({
    lockKey: botLockKey(bot.hm_order_id),
    kind: 'earn.transferDualBot',
    choice: { id: bot.hm_order_id, way, amount },
    precondition: expectSameRound(bot),
    dedupeBy: (choice) => botTransferDedupeKeyOf(choice.way, choice.id, choice.amount),
    steps: (choice, { send }) =>
      send<unknown>(
        (requestId) => DCAutoApi.transfer(choice.way, choice.id, choice.amount, requestId),
        (sentRequest) => findTransfer(choice.way, choice.id, choice.amount, sentRequest),
      ),
    onOutcome: (outcome) => {
      refreshDual();
      const transfer = $st(way === 'in' ? 'dual_bot_add' : 'dual_bot_take_out');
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
  /** Whether a trade is the transfer to cancel. Pending transfers are executed at the end of their round. */
  const isExecutedTransfer =
    ({ since }: SentRequest) =>
    ({ type, amount, time }: DualTrade) =>
      type === bill?.type && isSame(bill.amount, amount) && time > (round?.create_time ?? since);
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
        isCalledOff: (sentRequest) =>
          DCAutoApi.order(hm_order_id).pipe(
            switchMap((latest) =>
              latest.transfer_bill?.type
                ? of(undefined)
                : BCBotApi.trade(hm_order_id).pipe(
                    map(({ list }) => !list.some(isExecutedTransfer(sentRequest))),
                  ),
            ),
          ),
        tooLate: () => $st('dual_bot_transfer_late'),
      }),
  );
};

/**
 * Closes a bot at once, together with its current investment. `confirmedPayout` is the whole payout that the user has confirmed.
 * If a leader gets a share of the payout, `userPayout` contains the user's part.
 */
export const redeemDualBot = (
  bot: DualAutoBotOrder,
  confirmedPayout: string,
  userPayout?: Parameters<typeof redeemSteps>[2]['userPayout'],
): Promise<ChangeOutcome<Redeemed>> => {
  const { hm_order_id, hm_order_type, current_invest: round } = bot;
  return change({
    lockKey: botLockKey(hm_order_id),
    kind: 'earn.redeemDualBot',
    choice: { hm_order_id, shown: confirmedPayout },
    precondition: noPrecondition('`redeemSteps` verifies the bot before each request'),
    dedupeBy: (choice) => choice.hm_order_id,
    steps: (choice, tools) => {
      if (!round) throw { message: $st('dual_redeem_too_late') };
      return redeemSteps(
        round,
        choice.shown,
        {
          send: (request, requestId) =>
            DCAutoApi.redeem({ hm_order_id, hm_order_type, ...request }, requestId),
          loadRedeemed: () =>
            DCAutoApi.order(hm_order_id).pipe(
              map((latest) => (isRedeemed(latest) ? (latest.current_invest ?? round) : undefined)),
            ),
          // The request names the bot only: it would end whichever round is running, which may pay in the other coin.
          check: expectSameRound(bot).check,
          userPayout,
        },
        tools,
      );
    },
    // The payout of a bot reaches the account a little later.
    onOutcome: (outcome) =>
      reportRedeemed(
        outcome.status === 'accepted'
          ? { ...outcome, reply: { ...outcome.reply, isPayoutReceived: false } }
          : outcome,
      ),
  });
};
