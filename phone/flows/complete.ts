import { demoSignIn } from '../../sandbox/account/accounts';
import { demoUserId } from '../../sandbox/core/demoAccount';
import { moneyToNumber } from '../../sandbox/exchange/money';
import { demoPhone } from '../../sandbox/howToSignIn';
import { walletAccountOf } from '../../sandbox/onchain/chain/chain';
import type { Node } from '../layout';
import { buttonsOf, canFill, canPress, fieldsOf, findViews, textsOf, topLayerOf } from '../page';
import type { Phone } from '../phone';
import { codeFor, fill, take } from '../steps';
import { tap } from '../tap';
import { recordsOf } from './records';

// Completes a form as most users do: keeps its defaults, enters a value only where the app asks for one, and presses the primary
// button of each page, sheet and question until the app reports that the change was accepted.

export interface Flow {
  /** How a user gets to the form, as steps of `npm run phone`. */
  steps: readonly string[];
  /** The kind of change that it ends with, as in `src/change/recovery/provenBy`. */
  change: string;
  /** What it does to the balance that the user can spend. `undefined`: one or the other, depending on the market. */
  money?: 'spends' | 'returns' | 'keeps';
  /**
   * Values for fields that have no default, by label: "5", "-20%" for a price below the current one, or "100 USDT or 0.01 BTC",
   * as the unit beside the field is.
   */
  values?: Readonly<Record<string, string>>;
  /** The sum that moves is not shown: a fee, or an amount times a price. */
  isUnnamed?: true;
  /**
   * Steps to a page that lists the result, and last what it shows from then on: a text, or the state of a field or switch as in
   * "Futures=off". For changes that the sandbox's records of bots and orders don't contain.
   */
  shows?: readonly string[];
  /** With these words the app may say that there is nothing to do now. */
  declines?: string;
}

/** Forms, their questions, and the verification. */
const maxPresses = 15;
/** Seconds in which a primary button gets ready: some wait for a preview, or for the change itself. */
const maxWait = 10;
/** Seconds until the coins of an accepted change have moved: networks and card payments take a while. */
const maxDelay = 30;

const frontIn = async (phone: Phone) => topLayerOf((await phone.look()).page);

/** The primary button in front, if there is one before a further change has ended, and the texts around it. */
const findNext = async (phone: Phone, count: number) => {
  for (let waited = 0; ; waited++) {
    const front = await frontIn(phone);
    const next = findViews(front, ['primaryAction'], canPress).at(-1);
    if (next || waited === maxWait || (await phone.ask('changes')).length > count)
      return { next, texts: textsOf(front) };
    await phone.pass(1000);
  }
};

/** Enters the codes that the user has received, where the page asks for them. */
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
};

const numbersIn = (texts: readonly string[]) =>
  texts.flatMap((text) =>
    Array.from(text.replaceAll(/\p{Cf}/gu, '').matchAll(/\d[\d,]*(?:\.\d+)?/g), ([figure]) =>
      Number(figure.replaceAll(',', '')),
    ),
  );

const labelOf = ({ props }: Node) => String(props.accessibilityLabel ?? props.placeholder ?? '');

/** What to type for a value of a flow, which can depend on the current price, or on the unit beside the field. */
const textFor = (value: string, label: string, texts: readonly string[]) => {
  if (value.endsWith('%')) {
    const place = texts.findIndex((text) => /^(current price|price now)/i.test(text));
    const [price] = numbersIn(texts.slice(place + 1));
    return price ? (price * (1 + Number.parseFloat(value) / 100)).toPrecision(4) : '';
  }
  const near = texts.slice(texts.indexOf(label));
  const placeOf = (unit = '') => near.indexOf(unit) + 1 || Infinity;
  const options = value.split(' or ').map((option) => option.split(' '));
  const [[text = ''] = []] = options.toSorted(([, one], [, other]) => placeOf(one) - placeOf(other));
  return text;
};

/** Fills the first empty field for which there is a value. Returns the step, or `undefined` if there was none. */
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

/** Ticks that the terms were read. Returns the step, or `undefined` if there is nothing to tick. */
const consent = async (phone: Phone) => {
  const box = buttonsOf(await frontIn(phone)).find(({ view, name }) => {
    const state = view.props.accessibilityState as { checked?: boolean } | undefined;
    return /^I (have read|agree)/.test(name) && !state?.checked;
  });
  if (!box) return undefined;
  await tap(phone, box.view);
  await phone.settle();
  return box.name;
};

/** Shown amounts are rounded, and prices move while a market order is filled. */
const tolerance = 0.005;
const isShown = (amount: number, texts: readonly string[]) =>
  numbersIn(texts).some((shown) => Math.abs(shown - amount) <= amount * tolerance);

/** What rounding leaves over. Orders are rounded to the smallest amount of a coin, which is worth up to a cent. */
const dustOf = (coin: string) => (coin === 'USDT' ? 0.01 : 1e-7);

/** What has left the balances that a user can spend, by coin; negative where coins have come back. */
const spentSince = (phone: Phone, start: number) => {
  const { ledger, onchain } = phone.sandbox.exchange();
  const wallet = walletAccountOf(onchain.walletOf(demoUserId));
  const free = new Set([`${demoUserId}/spot`, `${demoUserId}/trader`, wallet]);
  const spent = new Map<string, number>();
  for (const { from, to, coin, amount } of ledger.journal.slice(start)) {
    const sign = Number(free.has(from)) - Number(free.has(to));
    if (sign) spent.set(coin, (spent.get(coin) ?? 0) + sign * moneyToNumber(amount));
  }
  return [...spent].filter(([coin, amount]) => Math.abs(amount) > dustOf(coin));
};

/** Changes that the sandbox's records of bots, orders and transfers list. */
const hasRecord =
  /^(bot\.(?!report)|spot|futures\.(?!apply|margin$|openAccount|redeemCoupon)|onchain\.operate|wallet\.(cancel|convert|move|sell|withdraw)|$)/;

/** "bot.create/grid_v5 accepted" is a `bot.create`, and "spot.createStopLimit accepted" isn't a `spot.create`. */
const isOfKind = (change: string, kind: string) =>
  !kind || (change.startsWith(kind) && !/^\w/.test(change.slice(kind.length)));

/** Completes a form. `walked` collects all steps, to reproduce what goes wrong. Returns what is wrong with the result. */
export const complete = async (phone: Phone, flow: Flow, walked: string[]): Promise<string[]> => {
  const { exchange } = phone.sandbox;
  /** The texts of each page and sheet on the way. */
  const seen: string[][] = [];
  const start = exchange().ledger.journal.length;
  const records = recordsOf(exchange(), demoUserId);
  let count = (await phone.ask('changes')).length;
  for (const step of flow.steps) {
    seen.push(textsOf(await frontIn(phone)));
    walked.push(step);
    await take(phone, step);
  }
  await phone.settle();

  for (let presses = 0; ; presses++) {
    const changes: string[] = (await phone.ask('changes')).slice(count);
    if (changes.some((change) => isOfKind(change, flow.change) && / accepted\s*$/.test(change))) break;
    const refused = changes.find((change) => !/ accepted\s*$/.test(change));
    count += changes.length;
    if (refused) {
      // A form says which value is missing once its button was pressed.
      const filled = await fillNext(phone, flow.values);
      if (!filled) return [refused];
      walked.push(filled);
    }
    await verify(phone);
    const { next, texts } = await findNext(phone, count);
    if ((await phone.ask('changes')).length > count) continue;
    if (!next) {
      const filled = (await consent(phone)) ?? (await fillNext(phone, flow.values));
      if (filled) walked.push(filled);
      else if (flow.declines && texts.join(' ').includes(flow.declines)) return [];
      else return [`can't be completed: ${texts.join(' | ').slice(-400)}`];
      continue;
    }
    if (flow.declines && texts.join(' ').includes(flow.declines)) return [];
    if (presses === maxPresses) return [`never ends: ${texts.join(' | ').slice(-400)}`];
    seen.push(texts);
    walked.push(buttonsOf(next)[0]?.name ?? '');
    // Users look before they press.
    await phone.pass(800);
    await tap(phone, next);
    await phone.settle();
  }
  const judge = () => {
    const spent = spentSince(phone, start);
    // Earlier pages show other amounts, which may be the same by chance.
    const confirmed = [...seen.slice(-2).flat(), ...walked];
    const faults = spent
      .filter(([, amount]) => !flow.isUnnamed && !isShown(Math.abs(amount), confirmed))
      .map(([coin, amount]) => `the balance has changed by ${-amount} ${coin}, which was not shown`);
    if (flow.money === 'spends' && !spent.some(([, amount]) => amount > 0)) faults.push('nothing was paid');
    if (flow.money === 'returns' && !spent.some(([, amount]) => amount < 0)) faults.push('nothing came back');
    if (flow.money === 'keeps' && spent.length) faults.push('the balance has changed');
    if (!flow.shows && hasRecord.test(flow.change) && recordsOf(exchange(), demoUserId) === records)
      faults.push('no record has changed');
    return faults;
  };
  // Some coins move later than the response.
  let faults = judge();
  for (let waited = 0; faults.length && waited < maxDelay; waited++) {
    await phone.pass(1000);
    faults = judge();
  }
  return faults;
};
