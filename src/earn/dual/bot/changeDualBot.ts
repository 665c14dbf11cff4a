import { defer, map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change, type ChangeTools } from '@/change/change';
import { expectUnchanged, isSame, noPrecondition, type Precondition } from '@/change/precondition';
import type { ChangeVariant } from '@/change/recovery/changeKinds';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { dualBot } from '@/earn/dual/dualQueries';
import { reportRedeemed } from '@/earn/dual/orders/redeemEarly';
import { type Redeemed, redeemSteps, type UserPayout } from '@/earn/dual/orders/redeemSteps';
import { refreshDual } from '@/earn/dual/refreshDual';
import type { Inputs } from '@/earn/dual/strategies/fields';
import { strategies } from '@/earn/dual/strategies/strategies';
import { queries } from '@/network/query/queries';
import { DCAutoApi } from './autoRequests';
import { botLockKey, isClosed, isRedeemed } from './autoState';
import type { DualAutoBotOrder, DualAutoConf } from './autoTerms';

// Changes of a running dual bot, which makes one dual investment after another. These are called rounds. Each one has a fixed end,
// and pays out in one of two coins, depending on the price at that time.
//
// Each change is sent once: after a lost response, the bot's record shows whether it succeeded. `endDualBot` closes a bot at the end
// of its round, `transferDualBot` has the transfers into and out of a bot.

/**
 * Precondition of a change: sends nothing if `valuesOf` returns other values for the latest record than for `bot`, the record that
 * the form displayed. That must come from the query `dualBot`, as entries of lists can lack some settings.
 */
const expectSameValues = (bot: DualAutoBotOrder, valuesOf: (bot: DualAutoBotOrder) => unknown) =>
  expectUnchanged({
    displayed: bot,
    load: () => defer(() => queries.fetch({ ...dualBot(bot.hm_order_id), staleTime: 0 })),
    // A closed bot passes: the server then rejects the request, with a message that the bot has closed.
    isStillAcceptable: (latest) => isClosed(latest) || isSame(valuesOf(latest), valuesOf(bot)),
  });
/** For transfers and redemptions, whose forms show the end of the current round. Sends nothing if another round has started. */
export const expectSameRound = (bot: DualAutoBotOrder) =>
  expectSameValues(bot, ({ current_invest: round }) => round?.expire_time);

interface Change {
  /**
   * The same for a change and its reversal, such as closing a bot and resuming it. With two kinds, closing the bot once more could
   * count as a retry of the first close, instead of as a new change.
   */
  kind: ChangeVariant;
  /** The user's input, without the bot. */
  choice: unknown;
  precondition: Precondition;
  successText: string;
}
/** Runs a change that needs neither a dedupe key nor a special report. The others call `change` directly. */
export const changeBot = (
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
    // The request contains all fields that can be changed: unchanged ones as they were displayed.
    choice: { ...displayedInputs, ...inputs },
    precondition: expectSameValues(bot, nextConfOf),
    steps: async (mergedInputs, { send }) => {
      const conf = changesOf(mergedInputs);
      /** For a lost response: whether the bot has all settings of the request. */
      const isAlreadyApplied = (latest: DualAutoBotOrder) => {
        const latestValues = new Map<string, unknown>(Object.entries(nextConfOf(latest)));
        return Object.entries(conf).every(([key, value]) => isSame(latestValues.get(key) ?? '', value));
      };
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

/**
 * Closes a bot at once, and redeems its current investment early. `confirmedTotal` is the payout that the user has confirmed. If the
 * bot is a copy, it includes the share of the leader, and `userPayout` is the user's part.
 */
export const redeemDualBot = (
  bot: DualAutoBotOrder,
  confirmedTotal: string,
  userPayout?: UserPayout,
): Promise<ChangeOutcome<Redeemed>> => {
  const { hm_order_id, hm_order_type, current_invest: round } = bot;
  return change({
    lockKey: botLockKey(hm_order_id),
    kind: 'earn.redeemDualBot',
    choice: { hm_order_id, confirmedTotal },
    precondition: noPrecondition('`redeemSteps` verifies the bot before each request'),
    dedupeBy: (choice) => choice.hm_order_id,
    steps: (choice, tools) => {
      if (!round) throw { message: $st('dual_redeem_too_late') };
      return redeemSteps(
        {
          order: round,
          confirmedTotal: choice.confirmedTotal,
          send: (request, requestId) =>
            DCAutoApi.redeem({ hm_order_id, hm_order_type, ...request }, requestId),
          loadRedeemed: () =>
            DCAutoApi.order(hm_order_id).pipe(
              map((latest) => (isRedeemed(latest) ? (latest.current_invest ?? round) : undefined)),
            ),
          // The request contains only the id of the bot. If the next round has started, it would redeem that one, which may pay in the
          // other coin.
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
