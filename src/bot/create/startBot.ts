import { DeviceEventEmitter } from 'react-native';
import { defer, from, NEVER, type Observable, switchMap } from 'rxjs';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import { botQueryKey } from '@/bot/live/botOrders';
import { BotCreateSource } from '@/bot/terms';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { ProgressHud, ProgressHUDMaskType } from '@/component/progress/ProgressHud';
import { queries } from '@/network/query/queries';
import { checkStops } from './checks/checkStops';
import { CreateOrderPrepare as requireTradingPermission } from './checks/identityGate';
import { checkPairStates } from './checks/pairState';
import { createOrder, type CreationResult, newBotRequestOf, type OrderRequest } from './createOrder';
import { findCreated } from './findCreated';
import type { NewBot } from './NewBot';
import { checksOf, createConfirmation, withMarketValues } from './newBotConfirmation';
import { askNote } from './noteToFollowers';
import { pairOfRequest, reportCreation } from './reportCreation';
import { reportCreateBot, reportCreateConfirm, reportFollow } from './reportSteps';
import { showOutcome } from './showOutcome';
import type { Summary } from './summary';

/** Context in which a bot is created. */
export interface Origin {
  kind: { key: string; type: ExchangeOrderType };
  /** Traded pair, unless it is part of the form. Distinguishes bots with the same settings. */
  pair?: { base: string; quote: string };
  /** Id of the leading bot that funds the new one. */
  leadingBot?: string;
  /** Type of copy, and id of the original. */
  seed?: { copyType?: string; copyFrom?: string };
  /** Where in the app the user has started: see `BotCreateSource`. */
  source?: string;
  /** The settings come from a shared link. */
  isFromLink?: boolean;
  onCreated?: (result: CreationResult) => void;
}

export type StartBot = <FormValues extends object, MarketValues extends object = object>(
  bot: NewBot<FormValues, MarketValues>,
) => Promise<ChangeOutcome<CreationResult>>;

/** One bot is created at a time, whatever its kind: `useBusy(newBotLockKey)`. */
export const newBotLockKey = 'bot/create';

/** Event that updates the lists of running bots. */
const tradeOrderOperation = 'trade_order_operation_notification';

const confirm = (summary: Summary): Observable<boolean> =>
  defer(() => from(import('@/bot/screens/create/confirmBot'))).pipe(
    switchMap(({ confirmBot }) => confirmBot(summary)),
  );

/**
 * Creates a bot of any kind from its form. The steps are:
 *
 * 1. Check the form and the state of its pairs.
 * 2. Ask for missing values (`completeForm`).
 * 3. Build the request, and check it at current prices.
 * 4. Show the summary, and wait for the confirmation.
 * 5. Ask for a note to the user's followers, and for the identity verification if trading requires it.
 * 6. Send the request once.
 *
 * All steps use the form as it was at the tap. Cancelling one creates nothing. After the last one has started, the user can leave
 * the page.
 *
 * If the response is lost, the user can try again, which runs the same steps. A check of step 1 or 3 can fail then, because the
 * first request has started the bot and used the balance. So the change doesn't stop: `isOnlySearching()` becomes true, and
 * `findEarlierBot` replaces the remaining steps.
 */
export const startBot = <FormValues extends object, MarketValues extends object>(
  bot: NewBot<FormValues, MarketValues>,
  { kind, pair: chosenPair, leadingBot, seed, source, isFromLink, onCreated }: Origin,
): Promise<ChangeOutcome<CreationResult>> => {
  const {
    typed,
    dedupeKey,
    pairs,
    completeForm,
    build,
    setStopLoss,
    create = createOrder,
    find = findCreated,
    isPreset = false,
  } = bot;
  const confirmationOf = (form: FormValues) =>
    createConfirmation(form, bot, {
      source: source ?? BotCreateSource.APP_OTHER,
      copyType: seed?.copyType,
      copyFrom: seed?.copyFrom,
    });
  let sent: OrderRequest | undefined;
  let confirmedSummary: Summary | undefined;
  return change<FormValues, CreationResult>({
    lockKey: newBotLockKey,
    kind: `bot.create/${kind.key}`,
    choice: typed,
    precondition: noPrecondition('creates a bot from the form; `checks` compare prices'),
    // Retries are recognised by a hash of this object, which includes the name `wish`.
    dedupeBy: (input) => ({
      wish: dedupeKey ?? input,
      base: chosenPair?.base,
      quote: chosenPair?.quote,
      leadingBot,
      copyFrom: seed?.copyFrom,
    }),
    steps: async (frozen, { askUser, check, isOnlySearching, send }) => {
      /** Only call this if `isOnlySearching()`: `send` then ignores the request, and returns the bot of the earlier attempt. */
      const findEarlierBot = (expectedBot: ReturnType<typeof newBotRequestOf>) =>
        send(
          () => NEVER,
          (lostRequest) => find(lostRequest, expectedBot),
          { createsRecord: true },
        );
      const initialForm = withMarketValues(frozen, bot);
      await check(() => {
        // Building the request shows errors of the form before `completeForm` asks the user.
        const tradedPair = pairOfRequest(build(initialForm));
        return checkPairStates(pairs ?? (tradedPair ? [tradedPair] : []), kind.type);
      });
      // Without a valid request, only kind and pair identify the earlier one.
      if (isOnlySearching()) return findEarlierBot({ type: bot.type ?? kind.type, body: { ...chosenPair } });

      const selectedForm = completeForm ? ((await askUser(completeForm(initialForm))) as FormValues) : frozen;
      const confirmation = confirmationOf(selectedForm);
      const { request } = confirmation;
      for (const nextCheck of checksOf(bot, confirmation, () => confirmationOf(selectedForm)))
        await check(nextCheck);
      if (isOnlySearching()) return findEarlierBot(newBotRequestOf(request));

      reportCreateBot(kind.type, request);
      if (confirmation.summary) {
        await askUser(confirm({ ...confirmation.summary, setStopLoss }));
        confirmedSummary = confirmation.summary;
        reportCreateConfirm(kind.type, request);
        if (isFromLink) reportFollow(kind.type, request);
      }
      const note = isPreset ? undefined : await askUser(askNote(kind.type, request));
      // Offers the identity verification if the user isn't allowed to trade.
      await askUser(requireTradingPermission());
      sent = { ...request, note };
      const finalRequest = sent;

      // The user can leave the page meanwhile.
      ProgressHud.show(ProgressHUDMaskType.None);
      try {
        return await send(
          (requestId) => create(finalRequest, requestId),
          (lostRequest) => find(lostRequest, newBotRequestOf(finalRequest)),
          { createsRecord: true },
        );
      } finally {
        ProgressHud.dismiss();
      }
    },
    onOutcome: (outcome) => {
      showOutcome(outcome, kind.type, { sent, summary: confirmedSummary });
      if (outcome.status === 'stopped' || outcome.status === 'rejected') return;
      void queries.refresh(botQueryKey);
      if (outcome.status !== 'accepted' || !sent) return;
      const { orderId, orderType } = outcome.reply;
      DeviceEventEmitter.emit(tradeOrderOperation, { orderId, orderType });
      reportCreation(sent, outcome.reply);
      checkStops(sent, outcome.reply);
      onCreated?.(outcome.reply);
    },
  });
};
