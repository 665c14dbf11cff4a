import { DeviceEventEmitter } from 'react-native';
import { defer, from, NEVER, type Observable, switchMap } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderStatus, type ExchangeOrderType } from '@/base/trade/orderTypes';
import { botQueryKey } from '@/bot/live/botOrders';
import { rejectUnknownValues } from '@/bot/rejectUnknownValues';
import { BotCreateSource } from '@/bot/terms';
import { verifyLivePrices } from '@/bot/verifyLivePrices';
import { change } from '@/change/change';
import { type Check, OutdatedError } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { PricesUnavailableError } from '@/change/requireLivePrice';
import { AlertIfUserNeedSubmitText } from '@/component/alert/AlertIfUserNeedSubmitText';
import { ProgressHud, ProgressHUDMaskType } from '@/component/progress/ProgressHud';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { queries } from '@/network/query/queries';
import { checkStops } from './checks/checkStops';
import { CreateOrderPrepare } from './checks/identityGate';
import { checkPairStates } from './checks/pairState';
import { processCreateOrderError } from './checks/processCreateOrderError';
import { matchesConfirmation } from './checks/stillAsShown';
import { isErrorVisible } from './checks/visibleErrors';
import { createOrder, type CreationResult, newBotRequestOf, type OrderRequest } from './createOrder';
import { findCreated } from './findCreated';
import { pairOfRequest, reportCreation } from './reportCreation';
import { reportCreateBot, reportCreateConfirm, reportFollow } from './reportSteps';
import { reportUnknownStart } from './reportUnknownStart';
import { startedMessage } from './startedMessage';
import type { Summary } from './summary';

export interface NewBot<Typed extends object, Now extends object> {
  /** Server type of the bot, if it depends on the form. */
  type?: string;
  /** Contents of the form, as plain data. */
  typed: Typed;
  /**
   * The user's own choices, which identify a retry after a lost response. Set it if `typed` contains suggestions or records that
   * change automatically.
   */
  dedupeKey?: object;
  /** Values that change with the market, such as prices and balances. Called before each check. */
  now?: () => Now;
  /** Pairs of a bot that trades several. All of them must be tradable. */
  pairs?: readonly ExchangeSymbol[];
  /** Offers an additional option, such as a price limit. Emits the form to continue with. */
  offer?: (form: Typed & Now) => Observable<(Typed & Now) | false>;
  /** Builds the request. Throws the first error of the form as `invalidFormError(message)`. */
  build: (form: Typed & Now) => OrderRequest;
  /** Run before and after the confirmation. See `change`. */
  checks?: readonly ((form: Typed & Now, request: OrderRequest) => ReturnType<Check>)[];
  /** Contents of the confirmation sheet, derived from the request. Without it, there is no confirmation. */
  summary?: (request: OrderRequest, form: Typed & Now) => Summary;
  /** Replaces `createOrder`. */
  create?: (request: OrderRequest, once: string) => Observable<CreationResult>;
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
  source?: string;
  /** The settings come from a shared link. */
  isFromLink?: boolean;
  onCreated?: (result: CreationResult) => void;
}

export type StartBot = <Typed extends object, Now extends object = object>(
  bot: NewBot<Typed, Now>,
) => Promise<ChangeOutcome<CreationResult>>;

const { canceled, closed } = ExchangeOrderStatus;

/** One bot is created at a time, whatever its kind: `useBusy(newBotLockKey)`. */
export const newBotLockKey = 'bot/create';

/** Event that updates the lists of running bots. */
const tradeOrderOperation = 'trade_order_operation_notification';

const confirm = (summary: Summary): Observable<boolean> =>
  defer(() => from(import('@/bot/screens/create/confirmBot'))).pipe(
    switchMap(({ confirmBot }) => confirmBot(summary)),
  );

/** Whether a bot that was found after a lost response has closed in the meantime. */
const isOver = (outcome: ChangeOutcome<CreationResult>) =>
  outcome.end === 'accepted' && (outcome.reply.status === canceled || outcome.reply.status === closed);

/** The final check of the app has failed, not the request. */
const isLocalRefusal = (error: unknown) =>
  error instanceof OutdatedError || error instanceof PricesUnavailableError;

/** Shows an error of the form, unless it is visible at its field. */
const showProblem = async (end: Extract<ChangeOutcome, { end: 'refused' }>) => {
  if (!(await isErrorVisible(end.error))) reportOutcome()(end);
};

/** Asks experts for a note to their followers. Cancelling it creates no bot. */
const askNote = () => AlertIfUserNeedSubmitText(accountInfo.read().isKol ?? false);

/**
 * Creates a bot of any kind: freezes, checks, shows, confirms and sends the user's choice once. Cancelling any step creates
 * nothing. After the confirmation, the user can leave the page.
 */
export const startBot = <Typed extends object, Now extends object>(
  bot: NewBot<Typed, Now>,
  { kind, pair: chosenPair, leadingBot, seed, source, isFromLink, onCreated }: Origin,
): Promise<ChangeOutcome<CreationResult>> => {
  const {
    typed,
    dedupeKey: wish,
    now,
    pairs,
    offer,
    build,
    checks = [],
    summary,
    create = createOrder,
  } = bot;
  let sent: OrderRequest | undefined;
  let confirmed: Summary | undefined;
  return change<Typed, CreationResult>({
    lockKey: newBotLockKey,
    kind: `bot.create/${kind.key}`,
    choice: typed,
    precondition: noPrecondition('creates a bot from the form; `checks` compare prices'),
    dedupeBy: (same) => ({
      wish: wish ?? same,
      base: chosenPair?.base,
      quote: chosenPair?.quote,
      leadingBot,
      copyFrom: seed?.copyFrom,
    }),
    steps: async (frozen, { askUser, check, isRefused, send }) => {
      const withCurrentValues = (chosen: Typed): Typed & Now => ({ ...chosen, ...(now?.() as Now) });
      /** The balance can be too low because an earlier request has succeeded: search for that one. */
      const findEarlierBot = (about: Parameters<typeof findCreated>[1]) =>
        send(
          () => NEVER,
          (lost) => findCreated(lost, about),
          { createsRecord: true },
        );
      // Show problems before offers.
      const first = withCurrentValues(frozen);
      await check(() => {
        const traded = pairOfRequest(build(first));
        return checkPairStates(pairs ?? (traded ? [traded] : []), kind.type);
      });
      // Without a valid request, only kind and pair identify the earlier one.
      if (isRefused()) return findEarlierBot({ type: bot.type ?? kind.type, body: { ...chosenPair } });
      const chosen = offer ? ((await askUser(offer(first))) as Typed) : frozen;
      const createConfirmation = () => {
        const form = withCurrentValues(chosen);
        const request: OrderRequest = {
          source: source ?? BotCreateSource.APP_OTHER,
          copyType: seed?.copyType,
          copyFrom: seed?.copyFrom,
          ...build(form),
        };
        rejectUnknownValues(request);
        return { form, request, summary: summary?.(request, form) };
      };
      const shown = createConfirmation();
      const { request } = shown;
      const pair = pairOfRequest(request);
      // Without a confirmation sheet, the form has shown the price.
      const isPriced = !shown.summary || shown.summary.startsAt !== undefined;
      if (isPriced && pair) await check(() => verifyLivePrices([pair]));
      await check(() => matchesConfirmation(createConfirmation(), shown));
      for (const look of checks)
        await check(() => {
          const latest = createConfirmation();
          return look(latest.form, latest.request);
        });
      if (isRefused()) return findEarlierBot(newBotRequestOf(request));
      reportCreateBot(kind.type, request);
      if (shown.summary) {
        await askUser(confirm(shown.summary));
        confirmed = shown.summary;
        reportCreateConfirm(kind.type, request);
        if (isFromLink) reportFollow(kind.type, request);
      }
      const note = await askUser(askNote());
      await askUser(CreateOrderPrepare());
      sent = { ...request, note };
      const sending = sent;
      // The user can leave the page meanwhile.
      ProgressHud.show(ProgressHUDMaskType.None);
      try {
        return await send(
          (once) => create(sending, once),
          (lost) => findCreated(lost, newBotRequestOf(sending)),
          { createsRecord: true },
        );
      } finally {
        ProgressHud.dismiss();
      }
    },
    onOutcome: (outcome) => {
      if (outcome.end === 'refused' && sent && !isLocalRefusal(outcome.error))
        processCreateOrderError(sent, kind.type, outcome.error);
      else if (outcome.end === 'refused') void showProblem(outcome);
      else if (outcome.end === 'unknown' && sent) reportUnknownStart(sent, confirmed);
      else
        reportOutcome(
          outcome.end === 'accepted' && !isOver(outcome)
            ? startedMessage(outcome.reply, confirmed)
            : $st('bot_order_cancel_fail_by_order_canceled_already'),
        )(outcome);
      if (outcome.end === 'stopped' || outcome.end === 'refused') return;
      void queries.refresh(botQueryKey);
      if (outcome.end !== 'accepted' || !sent) return;
      const { orderId, orderType } = outcome.reply;
      DeviceEventEmitter.emit(tradeOrderOperation, { orderId, orderType });
      reportCreation(sent, outcome.reply);
      checkStops(sent, outcome.reply);
      onCreated?.(outcome.reply);
    },
  });
};
