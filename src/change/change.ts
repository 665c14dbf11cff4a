import {
  defaultIfEmpty,
  defer,
  EmptyError,
  firstValueFrom,
  merge,
  type Observable,
  takeUntil,
  tap,
} from 'rxjs';
import { pageInFront } from '@/base/route/pageInFront';
import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import { getPressedButton, restLastPress } from '@/component/button/meantPress';
import { now } from '@/network/clock/now';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { getUserTurn, userChange$ } from '@/network/user/userChange';
import { randomId } from '@/platform/randomId';
import { holdTabsOff } from '@/platform/tabs';
import { isBusy, setBusy, tellChange } from './busy';
import { type Check, createChecks } from './checks';
import { claim, type Sent, sentNow } from './findSent';
import { lookOnce, lookUntilFound, Unknown } from './search';
import { type End, tellEnd } from './tellEnd';
import { tellWaiting } from './tellWaiting';
import { acceptTry, forgetTry, isTryKept, keepTry, keptTry, markOf, triesKey } from './tries';

/** The user did not say yes, or is gone. */
class Stopped extends Error {}
/** The user is on another page by now, where a question would be meant for something else. */
class Left extends Stopped {}
/** Another tab of the browser changes the same thing just now. */
class Elsewhere extends Error {
  constructor() {
    super($st('change_elsewhere'));
  }
}

/** What a request has made, and what was called off since. Who chooses the same once more means it anew. */
export class CalledOff<Reply> {
  constructor(readonly reply: Reply) {}
}

export interface Tools {
  /**
   * Waits for the user's answer. A no, or no answer at all, stops the change, and so does moving on from the page on which it
   * was begun. What asks nobody is waited for with `firstValueFrom`.
   */
  ask: <Answer>(question: Observable<Answer>) => Promise<Exclude<Answer, false>>;
  /**
   * A step before the question whether all is meant so: what throws or says no stops the change, and a doubt is put to the user.
   * After each yes, all that was checked is looked at once more before anything is sent. Where an earlier try had no answer, what
   * that has done may be all that is wrong: the refusal then waits for the next request, which looks for it first, or stops the
   * next question.
   */
  check: (check: Check) => Promise<void>;
  /** A check has said no, and only an earlier try can still be the answer: `send` looks for that, and there is nothing to ask. */
  isRefused: () => boolean;
  /** `send` does so by itself. For steps that hand on to changes of their own, which ask nothing any more. */
  lookAgain: () => Promise<void>;
  /**
   * Sends once. `look` finds out what came of a request when no answer arrives: `findSent` knows a new record again. Where it
   * fails, nobody knows.
   */
  send: <Reply>(
    request: (id: string, answer?: unknown) => Observable<Reply>,
    look: Look<Reply>,
    about?: Step,
  ) => Promise<Reply>;
}

interface Step {
  /** Where the next tap may need other steps before it, or none. */
  name?: string;
  /** May ask the user after a refusal: their answer goes out under the same id. */
  answerTo?: (refusal: unknown) => Observable<unknown>;
  /**
   * It makes something whose record stays, whatever comes after it: an order, a transfer. As long as there is none, it may still be
   * on its way, and the same once more is no second one. A setting that isn't found can have been made, and replaced since.
   */
  leavesRecord?: boolean;
}

interface Change<Choice, Reply> {
  /** `bot/12`: what takes one change at a time. */
  thing: string;
  /** `close` */
  what: string;
  /** All that the user chose, as plain data: every step gets the same frozen copy. */
  choice: Choice;
  /**
   * By what the next tap after a lost answer is known as the same change. For choices with figures that move by themselves:
   * prices do, and what the user can spend is less once a lost order has gone through.
   */
  sameBy?: (choice: Choice) => unknown;
  steps: (choice: Choice, tools: Tools) => Promise<Reply>;
  /** A message for the user, unless the caller has its own way to tell. */
  tell?: (end: End<Reply>) => void;
}

const freeze = <Value>(value: Value): Value => {
  if (typeof value === 'object' && value !== null) {
    for (const part of Object.values(value)) freeze(part);
    Object.freeze(value);
  }
  return value;
};

/** An answer that lacks what is read of it is no "no": the server may have acted. */
export const isUnknown = (error: unknown): boolean =>
  error instanceof TypeError ||
  (typeof error === 'object' && error !== null && 'isUnknown' in error && error.isUnknown === true);

/** Only its user can find out what became of an old try. */
const askAnew = () =>
  AlertOb({
    title: $st('change_undecided_title'),
    content: $st('change_undecided'),
    okText: $st('change_undecided_go_on'),
    cancelText: $st('button_cancel'),
  });

/** An earlier try went through, and something else after it. */
const askOnceMore = () =>
  AlertOb({
    title: $st('change_once_more_title'),
    content: $st('change_once_more'),
    okText: $st('change_undecided_go_on'),
    cancelText: $st('button_cancel'),
  });

/** When the last change of a thing was accepted: what it has made must not pass for the work of the next one. */
const lastEnds = new Map<string, number>();
const firstTry = (thing: string): Sent => {
  const { id, since } = sentNow(randomId());
  return { id, since: Math.max(since, ((lastEnds.get(thing) ?? 0) + now()) / 2) };
};

export type Found<Reply> = Reply | CalledOff<Reply> | undefined;
type Look<Reply> = (sent: Sent) => Observable<Found<Reply>>;
/** How requests with an unknown end are looked for: by what was chosen then, and by how things stood before. */
const earlierLooks = new Map<string, Look<unknown>>();
userChange$.subscribe(() => {
  lastEnds.clear();
  earlierLooks.clear();
});

const readUserId = () => firstValueFrom(getTradeDependencyInstance().getUserId());

const createTools = (
  thing: string,
  what: string,
  chosen: string,
  count: { done: number; sent: number },
  isGone: () => boolean,
  page: ReturnType<typeof pageInFront>,
  tabs: { letGo?: () => Promise<unknown> },
): Tools => {
  /** What one user began must neither be asked of the next one nor be sent in their name. */
  const stopIfGone = () => {
    if (isGone()) throw new Stopped();
  };
  const checks = createChecks(isUnknown);
  /** Why nothing new is sent any more. */
  let refusal: { why: unknown } | undefined;
  const stopIfRefused = () => {
    if (refusal) throw refusal.why;
  };
  /** How many requests of each name were accepted. */
  const accepted = new Map<string, number>();
  const ask: Tools['ask'] = async <Answer>(question: Observable<Answer>) => {
    stopIfGone();
    stopIfRefused();
    if (!page.isInFront()) throw new Left();
    let hasLeft = false;
    const left$ = page.left$.pipe(tap(() => (hasLeft = true)));
    const answer = await firstValueFrom(
      question.pipe(takeUntil(merge(userChange$, left$)), defaultIfEmpty(false as const)),
    );
    if (hasLeft) throw new Left();
    if (answer === false) throw new Stopped();
    checks.noteAnswer();
    return answer as Exclude<Answer, false>;
  };
  const check: Tools['check'] = async (look) => {
    if (refusal) return;
    const verdict = await checks.look(look).catch(async (why: unknown) => {
      if (isUnknown(why) || !(await isTryKept(triesKey(thing, await readUserId()), { what, chosen })))
        throw why;
      refusal = { why };
      return true;
    });
    if (verdict === false) throw new Stopped();
    if (verdict === true) return;
    await ask(verdict.ask());
    checks.waveThrough(verdict);
  };
  const lookAgain: Tools['lookAgain'] = async () => {
    stopIfRefused();
    if (checks.areOld()) await checks.lookAgain();
    stopIfGone();
  };
  const send: Tools['send'] = async (request, look, { name = '', answerTo, leavesRecord } = {}) => {
    // The next user may choose the same: that is no second try of the last one's change.
    const userId = await readUserId();
    stopIfGone();
    const key = triesKey(thing, userId);
    tabs.letGo ??= await holdTabsOff(key);
    if (!tabs.letGo) throw new Elsewhere();
    const place = { what, chosen, step: `${name}${accepted.get(name) ?? 0}` };
    const kept = await keptTry(key, place, leavesRecord);
    let earlier = kept?.sent;
    // The same place of the same change gives the same kind of reply.
    const firstLook = ((earlier && earlierLooks.get(earlier.id)) ?? look) as typeof look;
    // One that can't even begin has found nothing out.
    const lookBack: typeof look = (lost) => defer(() => firstLook(lost));
    let isAsked = false;
    // An earlier try may have gone through without a word.
    const before =
      earlier &&
      (await lookOnce(lookBack(earlier))
        .finally(tellWaiting(page.isInFront))
        .catch(async (error: unknown) => {
          if (!kept?.isOver && !kept?.sent.isFollowed) throw error;
          // It would stay unknown for good, and never let its user do the same again.
          await ask(askAnew());
          isAsked = true;
          return undefined;
        }));
    let sent = earlier ?? firstTry(thing);
    const forget = () => {
      earlierLooks.delete(sent.id);
      return forgetTry(key, sent.id);
    };
    const accept = async <Reply>(reply: Reply, isNew = true): Promise<Reply> => {
      if (isNew) count.sent += 1;
      claim(sent.id, reply);
      lastEnds.set(thing, now());
      earlierLooks.delete(sent.id);
      await (isNew ? acceptTry(key, sent.id, place) : forgetTry(key, sent.id));
      checks.forget();
      count.done += 1;
      accepted.set(name, (accepted.get(name) ?? 0) + 1);
      return reply;
    };
    const hasLanded = before !== undefined && !(before instanceof CalledOff);
    // What stands, and leaves no room for a second one, is all that there is to tell.
    const isAll = !kept?.isPast || (leavesRecord && refusal);
    if (hasLanded && isAll) return accept(before, false);
    // It will never come: nothing has to be looked for any more.
    if (before === undefined && kept?.isOver && !kept.mayArrive) await forget();
    stopIfRefused();
    // What came after it may have undone it, as another range does, or not, as another order. Only its user knows what they mean.
    if (hasLanded) await ask(askOnceMore());
    if (before !== undefined) lastEnds.set(thing, now());
    if (before !== undefined || isAsked || kept?.isOver) {
      earlier = undefined;
      sent = firstTry(thing);
    }
    let answer: unknown;
    for (;;) {
      if (checks.areOld()) await checks.lookAgain();
      await keepTry(key, sent, place);
      stopIfGone();
      claim(sent.id);
      const stopWaiting = tellWaiting(page.isInFront);
      try {
        // What has been sent goes through, whoever is signed in by then.
        return await accept(await firstValueFrom(request(sent.id, answer)));
      } catch (error) {
        if (isUnknown(error)) {
          const found = await lookUntilFound(() => look(sent), error);
          stopIfGone();
          if (found !== undefined) return await accept(found instanceof CalledOff ? found.reply : found);
          earlierLooks.set(sent.id, earlier ? firstLook : look);
          throw new Unknown();
        }
        // The earlier try can have landed meanwhile: that is why this one is refused.
        const landed = earlier && (await lookOnce(lookBack(earlier)));
        if (landed !== undefined && !(landed instanceof CalledOff)) return await accept(landed, false);
        // Nor does this refusal say what becomes of one that may still be on its way.
        await (earlier ? keepTry(key, sent, place, kept?.time) : forget());
        if (!answerTo) throw error;
        stopWaiting();
        answer = await ask(answerTo(error));
      } finally {
        stopWaiting();
      }
    }
  };
  return { ask, check, isRefused: () => refusal !== undefined, lookAgain, send };
};

/**
 * The one road for whatever creates, changes or moves something: frozen at the tap, sent once, and ended as accepted,
 * refused or unknown. A second tap meanwhile does nothing.
 *
 *     change({
 *       thing: 'withdrawal',
 *       what: 'withdraw',
 *       choice: form,
 *       steps: async (choice, { ask, send }) => {
 *         await ask(showWithdrawSheet(choice));
 *         return send((once) => Network.post({ url, data: choice, once }), findWithdrawal);
 *       },
 *     });
 */
export const change = async <Choice, Reply>({
  thing,
  what,
  choice,
  sameBy = (same) => same,
  steps,
  tell = tellEnd(),
}: Change<Choice, Reply>): Promise<End<Reply>> => {
  if (isBusy(thing)) return { end: 'stopped', done: 0 };
  const tellButton = getPressedButton();
  tellButton?.('begun');
  setBusy(thing, true);
  const count = { done: 0, sent: 0 };
  const page = pageInFront();
  const turn = getUserTurn();
  const isGone = () => turn !== getUserTurn();
  const tabs: { letGo?: () => Promise<unknown> } = {};
  const run = async (): Promise<End<Reply>> => {
    try {
      const frozen: Choice = freeze(structuredClone(choice));
      const chosen = markOf(sameBy(frozen));
      const reply = await steps(frozen, createTools(thing, what, chosen, count, isGone, page, tabs));
      const isEarlier = count.done > 0 && count.sent === 0;
      return { end: 'accepted', reply, ...(isEarlier && { isEarlier }) };
    } catch (error) {
      const { done } = count;
      if (error instanceof Left) return { end: 'stopped', done, isLeft: true };
      // Whoever leaves a request's proof has changed their mind, which is no refusal: it ends without an answer.
      if (error instanceof Stopped || error instanceof EmptyError) return { end: 'stopped', done };
      if (error instanceof Unknown) return { end: 'unknown', done };
      return { end: 'refused', error, done };
    }
  };
  const end = await run();
  await tabs.letGo?.();
  setBusy(thing, false);
  if (isGone()) return { end: 'stopped', done: count.done };
  if (end.end !== 'stopped' || end.done) {
    restLastPress();
    if (end.end === 'accepted' && !end.isEarlier) tellButton?.('sent');
    tellChange(thing);
  }
  tell(end);
  return end;
};
