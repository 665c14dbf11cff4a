import { DeviceEventEmitter } from 'react-native';
import { defer, from, NEVER, type Observable, switchMap } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderStatus, type ExchangeOrderType } from '@/base/trade/orderTypes';
import { arePricesLive } from '@/bot/arePricesLive';
import { botQuestions } from '@/bot/live/botOrders';
import { refuseUnknown } from '@/bot/refuseUnknown';
import { BotCreateSource } from '@/bot/terms';
import { reliesOnNothing } from '@/change/basis';
import { change } from '@/change/change';
import { type Check, OutdatedError } from '@/change/checks';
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
import { isRead } from './checks/readProblems';
import { isStillAsShown } from './checks/stillAsShown';
import { botOf, createOrder, type CreationResult, type OrderRequest } from './createOrder';
import { findCreated } from './findCreated';
import { pairOfRequest, reportCreation } from './reportCreation';
import { reportCreateBot, reportCreateConfirm, reportFollow } from './reportSteps';
import { startedDone } from './startedDone';
import type { Summary } from './summary';
import { tellMaybeStarted } from './tellMaybeStarted';

export interface NewBot<Typed extends object, Now extends object> {
  /** What the servers call it, where that hangs on what was chosen. */
  type?: string;
  /** What the form holds, as plain data. */
  typed: Typed;
  /**
   * What its user has chosen of that: by this, the next tap after a lost answer is known as the same bot. For forms with
   * proposals or records in what they hold, which move by themselves.
   */
  wish?: object;
  /** What moves by itself, as it is whenever this is called: prices, balances. */
  now?: () => Now;
  /** The pairs of a bot that trades several: none of them may be stopped. */
  pairs?: readonly ExchangeSymbol[];
  /** May offer something that the user has not thought of, such as a limit to the price. Gives the form to go on with. */
  offer?: (form: Typed & Now) => Observable<(Typed & Now) | false>;
  /** Makes the request, or throws the first thing that is wrong, as `invalidForm(message)`. */
  build: (form: Typed & Now) => OrderRequest;
  /** Looked at before the confirm sheet, and once more after it. See `change`. */
  checks?: readonly ((form: Typed & Now, request: OrderRequest) => ReturnType<Check>)[];
  /** What the confirm sheet shows, read from the very request that is sent. Without it there is no sheet. */
  summary?: (request: OrderRequest, form: Typed & Now) => Summary;
  /** Sends it, where that takes another road than the usual one. */
  create?: (request: OrderRequest, once: string) => Observable<CreationResult>;
}

/** Where a new bot comes from, and what follows it. */
export interface Origin {
  kind: { key: string; type: ExchangeOrderType };
  /** What it trades, unless its form holds that: the same choice for another pair is another bot. */
  pair?: { base: string; quote: string };
  /** The bot that pays for it. */
  leadingBot?: string;
  /** How it was copied, and from which bot. */
  seed?: { copyType?: string; copyFrom?: string };
  source?: string;
  /** Somebody has shared its like by a link. */
  isFromLink?: boolean;
  onCreated?: (result: CreationResult) => void;
}

export type StartBot = <Typed extends object, Now extends object = object>(
  bot: NewBot<Typed, Now>,
) => Promise<ChangeOutcome<CreationResult>>;

const { canceled, closed } = ExchangeOrderStatus;

/** One bot is created at a time, whatever its kind: `useBusy(newBot)`. */
export const newBot = 'bot/create';

/** The running-bot lists hear of new and changed bots by this. */
const tradeOrderOperation = 'trade_order_operation_notification';

const confirm = (summary: Summary): Observable<boolean> =>
  defer(() => from(import('@/bot/screens/create/confirmBot'))).pipe(
    switchMap(({ confirmBot }) => confirmBot(summary)),
  );

/** Whether a bot that was found after a lost answer has ended by then. */
const isOver = (end: ChangeOutcome<CreationResult>) =>
  end.end === 'accepted' && (end.reply.status === canceled || end.reply.status === closed);

/** The last look after the yes has stopped it: no server has refused anything. */
const isStoppedHere = (error: unknown) =>
  error instanceof OutdatedError || error instanceof PricesUnavailableError;

/** What stops a bot before it is sent is told once: at its field, where that can be seen. */
const tellProblem = async (end: Extract<ChangeOutcome, { end: 'refused' }>) => {
  if (!(await isRead(end.error))) reportOutcome()(end);
};

/** Experts may say why: their followers read it. Who goes away from the question starts no bot. */
const askNote = () => AlertIfUserNeedSubmitText(accountInfo.read().isKol ?? false);

/**
 * Creates a bot of any kind: freezes, checks, shows, confirms and sends the user's choice once. Cancelling any step creates
 * nothing. After the confirmation, the user can leave the page.
 */
export const startBot = <Typed extends object, Now extends object>(
  bot: NewBot<Typed, Now>,
  { kind, pair: chosenPair, leadingBot, seed, source, isFromLink, onCreated }: Origin,
): Promise<ChangeOutcome<CreationResult>> => {
  const { typed, wish, now, pairs, offer, build, checks = [], summary, create = createOrder } = bot;
  let sent: OrderRequest | undefined;
  let confirmed: Summary | undefined;
  return change<Typed, CreationResult>({
    lockKey: newBot,
    what: `bot.create/${kind.key}`,
    choice: typed,
    basis: reliesOnNothing('creates a bot from the form; `checks` compare prices'),
    dedupeBy: (same) => ({
      wish: wish ?? same,
      base: chosenPair?.base,
      quote: chosenPair?.quote,
      leadingBot,
      copyFrom: seed?.copyFrom,
    }),
    steps: async (frozen, { ask, check, isRefused, send }) => {
      const atPresent = (chosen: Typed): Typed & Now => ({ ...chosen, ...(now?.() as Now) });
      /** The balance can be too low because an earlier request has succeeded: search for that one. */
      const lookBack = (about: Parameters<typeof findCreated>[1]) =>
        send(
          () => NEVER,
          (lost) => findCreated(lost, about),
          { createsRecord: true },
        );
      // Show problems before offers.
      const first = atPresent(frozen);
      await check(() => {
        const traded = pairOfRequest(build(first));
        return checkPairStates(pairs ?? (traded ? [traded] : []), kind.type);
      });
      // Without a valid request, only kind and pair identify the earlier one.
      if (isRefused()) return lookBack({ type: bot.type ?? kind.type, body: { ...chosenPair } });
      const chosen = offer ? ((await ask(offer(first))) as Typed) : frozen;
      const make = () => {
        const form = atPresent(chosen);
        const request: OrderRequest = {
          source: source ?? BotCreateSource.APP_OTHER,
          copyType: seed?.copyType,
          copyFrom: seed?.copyFrom,
          ...build(form),
        };
        refuseUnknown(request);
        return { form, request, summary: summary?.(request, form) };
      };
      const shown = make();
      const { request } = shown;
      const pair = pairOfRequest(request);
      // Without a confirmation sheet, the form has shown the price.
      const isPriced = !shown.summary || shown.summary.startsAt !== undefined;
      if (isPriced && pair) await check(() => arePricesLive([pair]));
      await check(() => isStillAsShown(make(), shown));
      for (const look of checks)
        await check(() => {
          const latest = make();
          return look(latest.form, latest.request);
        });
      if (isRefused()) return lookBack(botOf(request));
      reportCreateBot(kind.type, request);
      if (shown.summary) {
        await ask(confirm(shown.summary));
        confirmed = shown.summary;
        reportCreateConfirm(kind.type, request);
        if (isFromLink) reportFollow(kind.type, request);
      }
      const note = await ask(askNote());
      await ask(CreateOrderPrepare());
      sent = { ...request, note };
      const sending = sent;
      // The user can leave the page meanwhile.
      ProgressHud.show(ProgressHUDMaskType.None);
      try {
        return await send(
          (once) => create(sending, once),
          (lost) => findCreated(lost, botOf(sending)),
          { createsRecord: true },
        );
      } finally {
        ProgressHud.dismiss();
      }
    },
    tell: (end) => {
      if (end.end === 'refused' && sent && !isStoppedHere(end.error))
        processCreateOrderError(sent, kind.type, end.error);
      else if (end.end === 'refused') void tellProblem(end);
      else if (end.end === 'unknown' && sent) tellMaybeStarted(sent, confirmed);
      else
        reportOutcome(
          end.end === 'accepted' && !isOver(end)
            ? startedDone(end.reply, confirmed)
            : $st('bot_order_cancel_fail_by_order_canceled_already'),
        )(end);
      if (end.end === 'stopped' || end.end === 'refused') return;
      void queries.refresh(botQuestions);
      if (end.end !== 'accepted' || !sent) return;
      const { orderId, orderType } = end.reply;
      DeviceEventEmitter.emit(tradeOrderOperation, { orderId, orderType });
      reportCreation(sent, end.reply);
      checkStops(sent, end.reply);
      onCreated?.(end.reply);
    },
  });
};
