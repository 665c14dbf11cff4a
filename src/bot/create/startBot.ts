import { DeviceEventEmitter } from 'react-native';
import { defer, from, NEVER, type Observable, switchMap } from 'rxjs';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import { botQueryKey } from '@/bot/live/botOrders';
import { rejectUnknownValues } from '@/bot/rejectUnknownValues';
import { BotCreateSource } from '@/bot/terms';
import { verifyLivePrices } from '@/bot/verifyLivePrices';
import { change, type ChangeTools } from '@/change/change';
import type { Check } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { ProgressHud, ProgressHUDMaskType } from '@/component/progress/ProgressHud';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { queries } from '@/network/query/queries';
import { checkStops } from './checks/checkStops';
import { CreateOrderPrepare as requireTradingPermission } from './checks/identityGate';
import { matchesConfirmation } from './checks/matchesConfirmation';
import { checkPairStates } from './checks/pairState';
import { createOrder, type CreationResult, newBotRequestOf, type OrderRequest } from './createOrder';
import { findCreated } from './findCreated';
import { askNote } from './noteToFollowers';
import { pairOfRequest, reportCreation } from './reportCreation';
import { reportCreateBot, reportCreateConfirm, reportFollow } from './reportSteps';
import { showOutcome } from './showOutcome';
import type { Summary } from './summary';

export interface NewBot<FormValues extends object, MarketValues extends object> {
  /** Server type of the bot, if it depends on the form. */
  type?: string;
  /** Contents of the form, as plain data. */
  typed: FormValues;
  /**
   * The user's own choices, which identify a retry after a lost response. Set it if `typed` contains suggestions or records that
   * change automatically.
   */
  dedupeKey?: object;
  /** Values that change with the market, such as prices and balances. Called before each check. */
  now?: () => MarketValues;
  /** Pairs of a bot that trades several. All of them must be tradable. */
  pairs?: readonly ExchangeSymbol[];
  /**
   * Completes the form before the confirmation: offers an option, such as a price limit, or loads a value. Emits the form to
   * continue with, or false if the user cancels.
   */
  completeForm?: (form: FormValues & MarketValues) => Observable<(FormValues & MarketValues) | false>;
  /** Builds the request. Throws the first error of the form as `invalidFormError(message)`. */
  build: (form: FormValues & MarketValues) => OrderRequest;
  /** Run before the confirmation, and again right before the request. */
  checks?: readonly ((request: OrderRequest, form: FormValues & MarketValues) => ReturnType<Check>)[];
  /** Contents of the confirmation sheet, derived from the request. Without it, there is no confirmation. */
  summary?: (request: OrderRequest, form: FormValues & MarketValues) => Summary;
  /** Opens the field for the stop-loss, if the user notices in the confirmation that there is none. */
  setStopLoss?: () => void;
  /** Replaces `createOrder`. */
  create?: (request: OrderRequest, requestId: string) => Observable<CreationResult>;
  /** Replaces `findCreated`, if `create` starts several bots. */
  find?: typeof findCreated;
  /** All settings come from an activity, so that experts have nothing to explain to their followers. */
  isPreset?: boolean;
}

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

/** The form, the request built from it, and the contents of the confirmation sheet, all at the same prices. */
interface Confirmation<Form> {
  form: Form;
  request: OrderRequest;
  summary?: Summary;
}

/** Checks of the new bot, in this order. `createLatest` creates the confirmation again, at the latest prices. */
const checksOf = <FormValues extends object, MarketValues extends object>(
  { checks = [] }: NewBot<FormValues, MarketValues>,
  confirmation: Confirmation<FormValues & MarketValues>,
  createLatest: () => Confirmation<FormValues & MarketValues>,
): Check[] => {
  const { request, summary } = confirmation;
  const pair = pairOfRequest(request);
  // The confirmation sheet shows the start price. Without a sheet, the user has seen the one in the form.
  const hasSeenPrice = summary ? summary.startPrice !== undefined : true;
  return [
    ...(hasSeenPrice && pair ? [() => verifyLivePrices([pair])] : []),
    () => matchesConfirmation(createLatest(), confirmation),
    ...checks.map((customCheck) => () => {
      const latest = createLatest();
      return customCheck(latest.request, latest.form);
    }),
  ];
};

/** Searches for the bot of an earlier request. Only call this after a failed check: `send` then sends nothing. */
const findEarlierBot = (
  send: ChangeTools['send'],
  find: typeof findCreated,
  expectedBot: Parameters<typeof findCreated>[1],
) =>
  send(
    // Stands for the request, which isn't called.
    () => NEVER,
    (lostRequest) => find(lostRequest, expectedBot),
    { createsRecord: true },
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
    now,
    pairs,
    completeForm,
    build,
    summary,
    setStopLoss,
    create = createOrder,
    find = findCreated,
    isPreset = false,
  } = bot;
  const withCurrentValues = (form: FormValues): FormValues & MarketValues => ({
    ...form,
    ...(now?.() as MarketValues),
  });
  const createConfirmation = (selectedForm: FormValues): Confirmation<FormValues & MarketValues> => {
    const form = withCurrentValues(selectedForm);
    const request: OrderRequest = {
      source: source ?? BotCreateSource.APP_OTHER,
      copyType: seed?.copyType,
      copyFrom: seed?.copyFrom,
      ...build(form),
    };
    rejectUnknownValues(request);
    return { form, request, summary: summary?.(request, form) };
  };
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
      const initialForm = withCurrentValues(frozen);
      await check(() => {
        // Building the request shows errors of the form before `completeForm` asks the user.
        const tradedPair = pairOfRequest(build(initialForm));
        return checkPairStates(pairs ?? (tradedPair ? [tradedPair] : []), kind.type);
      });
      // Without a valid request, only kind and pair identify the earlier one.
      if (isOnlySearching())
        return findEarlierBot(send, find, { type: bot.type ?? kind.type, body: { ...chosenPair } });
      const selectedForm = completeForm ? ((await askUser(completeForm(initialForm))) as FormValues) : frozen;
      const confirmation = createConfirmation(selectedForm);
      const { request } = confirmation;
      for (const nextCheck of checksOf(bot, confirmation, () => createConfirmation(selectedForm)))
        await check(nextCheck);
      if (isOnlySearching()) return findEarlierBot(send, find, newBotRequestOf(request));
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
