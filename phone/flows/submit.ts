import { demoSignIn } from '../../sandbox/account/accounts';
import { authenticatorCode } from '../../sandbox/account/authenticator';
import { demoPhone } from '../../sandbox/howToSignIn';
import type { Node } from '../layout';
import { buttonsOf, canFill, canPress, fieldsOf, findViews, textsOf, topLayerOf } from '../page';
import type { Phone } from '../phone';
import { codeFor, fill, runStep } from '../steps';
import { tap } from '../tap';
import { numbersIn } from './amounts';

// Completes a form as most users do: keeps its default values, fills only required fields, and presses the primary button of each
// page, sheet and dialog until the change is accepted.

export interface Flow {
  /** Steps to the form, as in `npm run phone`. */
  steps: readonly string[];
  /**
   * Kind of the change that the form ends with, as in `src/change/recovery/changeKinds.ts`. Empty for actions of running bots:
   * any kind counts then.
   */
  change: string;
  /**
   * Expected effect on the user's available balance. "swaps" pays one coin for another, "moves" is a transfer between the spot
   * and futures accounts. `undefined` if it depends on the market.
   */
  money?: 'spends' | 'returns' | 'swaps' | 'keeps' | 'moves';
  /**
   * Values for required fields without a default, by label: "5", "-20%" for a price below the current one, or "100 USDT or 0.01
   * BTC" if the unit of the field can vary. "*" stands for all other labels.
   */
  values?: Readonly<Record<string, string>>;
  /** The form doesn't state the amount that moves, such as the value of a cancelled order. */
  isUnnamed?: true;
  /** Why the amounts in the success message can't be found in the ledger. */
  unproven?: string;
  /** Labels that state an amount in this form only: see `findUnconfirmed`. */
  labels?: readonly string[];
  /** Largest share of the amount that fees or profits can add or take, as a fraction: 0.02 is 2%. */
  fees?: number;
  /**
   * Fields that follow from the links and defaults of the form, such as the id of the copied bot. They must be in the created
   * record, or in the request if the sandbox's records omit the change.
   */
  record?: Readonly<Record<string, unknown>>;
  /**
   * Steps to a page with the result, followed by what it must show: a text, or a value such as "Futures=off". Only for changes
   * that are missing in the sandbox's records.
   */
  shows?: readonly string[];
  /** Text by which the app says that nothing can be changed at the moment. The flow then ends without a fault. */
  declines?: string;
  /** Text that confirms the change. Only for forms that the app's log of changes omits. */
  confirms?: string;
}

/** Limit for the primary buttons of a form, its dialogs and its verification. */
const maxPresses = 15;
/** Seconds until the primary button must be enabled. Some wait for a preview or for the running change. */
const maxWait = 10;
const frontIn = async (phone: Phone) => topLayerOf((await phone.readScreen()).page);

/** Waits for the next primary button, or for the end of the change. Returns the button, and all texts around it. */
const findNext = async (phone: Phone, hasEnded: () => Promise<boolean>) => {
  for (let waited = 0; ; waited++) {
    const front = await frontIn(phone);
    // Primary buttons have the test id `primaryAction`.
    const next = findViews(front, ['primaryAction'], canPress).at(-1);
    if (next || waited === maxWait || (await hasEnded())) return { next, texts: textsOf(front) };
    await phone.advance(1000);
  }
};

/** Enters the verification codes if the page asks for them. */
const verify = async (phone: Phone) => {
  const codes = Object.entries({ 'SMS code': demoPhone, 'E-mail code': demoSignIn.account });
  for (const [label, receiver] of codes) {
    const front = await frontIn(phone);
    if (!findViews(front, [label], canFill).length) continue;
    const [send] = findViews(front, ['Send code'], canPress);
    if (send) await tap(phone, send);
    await phone.settle();
    await fill(phone, label, await codeFor(phone, receiver));
  }
  // A new authenticator's key is shown above the field for its first code.
  const key = textsOf(await frontIn(phone)).find((text) => /^[A-Z2-7]{32}$/.test(text));
  if (key) await fill(phone, 'Authenticator code', authenticatorCode(key, phone.sandbox.clock.now()));
};

const labelOf = ({ props }: Node) => String(props.accessibilityLabel ?? props.placeholder ?? '');

/**
 * Resolves relative prices, such as "-20%", and alternatives by unit, such as "100 USDT or 0.01 BTC": the unit that follows the
 * label first counts.
 */
const textFor = (value: string, label: string, texts: readonly string[]) => {
  if (value.endsWith('%')) {
    const place = texts.findIndex((text) => /^(current price|price now)/i.test(text));
    const [price] = texts.slice(place + 1).flatMap(numbersIn);
    return price ? String(Number((price * (1 + Number.parseFloat(value) / 100)).toPrecision(4))) : '';
  }
  const near = texts.slice(texts.indexOf(label));
  const placeOf = (unit = '') => near.indexOf(unit) + 1 || Infinity;
  const options = value.split(' or ').map((option) => option.split(' '));
  const [[text = ''] = []] = options.toSorted(([, one], [, other]) => placeOf(one) - placeOf(other));
  return text;
};

/** Fills the first empty field that has a value in the flow. Returns the step, or `undefined` if there is none. */
const fillNext = async (phone: Phone, values: Flow['values'] = {}) => {
  const front = await frontIn(phone);
  const texts = textsOf(front);
  for (const field of fieldsOf(front)) {
    const label = labelOf(field);
    const value = values[label] ?? values['*'];
    if (field.props.text || !value) continue;
    const text = textFor(value, label, texts);
    await fill(phone, label, text);
    await phone.settle();
    return `fill:${label}=${text}`;
  }
  return undefined;
};

/**
 * Ticks the box for the terms, or turns on the fingerprint, which the on-chain wallet requires. Returns the step, or `undefined` if
 * there is none.
 */
const consent = async (phone: Phone) => {
  const box = buttonsOf(await frontIn(phone)).find(({ view, name }) => {
    const state = view.props.accessibilityState as { checked?: boolean } | undefined;
    return /^(I (have read|agree|know)|Use Fingerprint)/.test(name) && !state?.checked;
  });
  if (!box) return undefined;
  await tap(phone, box.view);
  await phone.settle();
  return box.name;
};

/** Matches "bot.create/grid_v5 accepted" with `bot.create`, but not "spot.createStopLimit accepted" with `spot.create`. */
const isOfKind = (change: string, kind: string) =>
  !kind || (change.startsWith(kind) && !/^\w/.test(change.slice(kind.length)));

export interface Submission {
  /** "accepted", "declined" if the app says that nothing can be changed at the moment, or what went wrong. */
  result: string;
  /** Texts of all pages and sheets until then. */
  pages: string[][];
}

/** Fills in and submits a form. Adds each step to `walked`, to reproduce faults. */
export const submit = async (phone: Phone, flow: Flow, walked: string[]): Promise<Submission> => {
  const pages: string[][] = [];
  const endWith = (result: string): Submission => ({ result, pages });
  /** Number of changes in the app's log that are handled already. Each reads like "bot.create/grid_v5 accepted". */
  let count = (await phone.call('changes')).length;
  for (const step of flow.steps) {
    pages.push(textsOf(await frontIn(phone)));
    walked.push(step);
    await runStep(phone, step);
  }
  await phone.settle();
  const isConfirmed = async () => {
    const { confirms } = flow;
    if (!confirms) return false;
    const { page } = await phone.readScreen();
    return findViews(page, phone.words(confirms), () => true).length > 0;
  };
  const hasEnded = async () => (await phone.call('changes')).length > count || isConfirmed();

  for (let presses = 0; ; presses++) {
    if (await isConfirmed()) return endWith('accepted');
    const changes: string[] = (await phone.call('changes')).slice(count);
    if (changes.some((change) => isOfKind(change, flow.change) && / accepted\s*$/.test(change)))
      return endWith('accepted');
    const rejected = changes.find((change) => !/ accepted\s*$/.test(change));
    count += changes.length;
    if (rejected) {
      // Forms name missing values after the first press.
      const filled = await fillNext(phone, flow.values);
      if (!filled) return endWith(rejected);
      walked.push(filled);
    }
    await verify(phone);
    const { next, texts } = await findNext(phone, hasEnded);
    if (await hasEnded()) continue;
    if (!next) {
      const filled = (await consent(phone)) ?? (await fillNext(phone, flow.values));
      if (filled) walked.push(filled);
      else if (flow.declines && texts.join(' ').includes(flow.declines)) return endWith('declined');
      else return endWith(`can't be completed: ${texts.join(' | ').slice(-400)}`);
      continue;
    }
    if (flow.declines && texts.join(' ').includes(flow.declines)) return endWith('declined');
    if (presses === maxPresses) return endWith(`never ends: ${texts.join(' | ').slice(-400)}`);
    pages.push(texts);
    walked.push(buttonsOf(next)[0]?.name ?? '');
    // The app ignores presses on buttons that have only just appeared.
    await phone.advance(800);
    await tap(phone, next);
    await phone.settle();
  }
};
