import { lasting } from '../lasting';
import type { Outage } from '../network';
import type { Phone } from '../phone';
import { lookAt } from './sight';
import { follow, go, goToStart, type Way, writeWay } from './ways';

// Requests of a page fail: each endpoint by itself, and all of them at once. The rest of the page stays, and says what has
// failed.

/** Seconds of the phone in which a page can send a request again. */
const watched = 6;

const countOf = (endpoint: string, among: readonly string[]) =>
  among.filter((one) => one === endpoint).length;

/** The endpoints that a page requests more often than one that works. Some are polled, or retried, but none without end. */
const findLoops = (asked: readonly string[], usual: readonly string[]) =>
  [...new Set(asked)].filter((endpoint) => countOf(endpoint, asked) > 3 + 3 * countOf(endpoint, usual));

/** Opens a page during an outage, and stays until it sends no more requests, or has sent too many. Returns the requests. */
const openWithout = async (phone: Phone, page: Way, outage?: Outage, usual?: readonly string[]) => {
  await goToStart(phone, page);
  // Requests of the start page are none of this page's.
  await phone.settle();
  await phone.ask('forgetAnswers');
  phone.refuse(outage);
  const start = phone.asked().length;
  const asked = () => phone.asked().slice(start);
  await follow(phone, page);
  const isLoop = () => usual !== undefined && findLoops(asked(), usual).length > 0;
  for (let second = 0; second < watched && !isLoop(); second++) await phone.pass(1000);
  return asked();
};

const without = 'without ';
const everything = 'any response';
const outageOf = (name: string): Outage => (name === everything ? 'all' : name);

/** Walks the way of a fault. */
export const walk = async (phone: Phone, way: Way) => {
  const last = way.at(-1) ?? '';
  if (last.startsWith(without))
    await openWithout(phone, way.slice(0, -1), outageOf(last.slice(without.length)));
  else if (!(await go(phone, way))) throw new Error('This way has gone.');
};

/** Words stay as long as the page does; figures change. */
const wordsIn = (texts: string[]) => texts.filter((text) => /\p{L}{2}/u.test(text) && !/\d/.test(text));

const saysWhy = /try again|could not|couldn't|can't|--|failed|connection|went wrong/i;

/** Lets each endpoint fail that hasn't failed before, then all at once, and reports what is wrong with the page. */
export const refuseEach = async (
  phone: Phone,
  page: Way,
  refused: Set<string>,
  report: (text: string) => void,
) => {
  const openWhole = async () => {
    const asked = await openWithout(phone, page);
    const { texts, route } = await lookAt(phone);
    return { asked, words: wordsIn(texts), route };
  };
  let whole = await openWhole();
  /** Most of the page is gone, and nothing says why. */
  const findGaps = async () => {
    const { texts, buttons, route } = await lookAt(phone);
    const isThere =
      route?.name === whole.route?.name
        ? whole.words.filter((text) => texts.includes(text)).length >= whole.words.length / 2
        : // Pages that only lead on to another one stay, and can be tried again.
          buttons.length > 1;
    return isThere || texts.some((text) => saysWhy.test(text))
      ? []
      : [`only this is left: ${texts.join(' | ').slice(0, 300)}`];
  };
  /** Requests that go on after the page has loaded. Several parts of a page can send one each to the same endpoint. */
  const findEndless = async (asked: readonly string[]) => {
    const loops = findLoops(asked, whole.asked);
    if (!loops.length) return [];
    const start = phone.asked().length;
    await phone.pass(watched * 1000);
    const later = phone.asked().slice(start);
    return loops.filter((endpoint) => countOf(endpoint, later) > 1);
  };
  const findWithout = async (name: string) => {
    const asked = await openWithout(phone, page, outageOf(name), whole.asked);
    const loops = (await findEndless(asked)).map((endpoint) => `requests ${endpoint} again and again`);
    return [...(await lasting(phone, findGaps)), ...loops];
  };
  const endpoints = [...new Set(whole.asked)].filter((endpoint) => !refused.has(endpoint));
  for (const name of whole.asked.length ? [...endpoints, everything] : []) {
    if (name !== everything) refused.add(name);
    phone.page = writeWay([...page, without + name]);
    let found = await findWithout(name);
    if (found.length) {
      // Earlier presses may have changed the page.
      whole = await openWhole();
      found = await findWithout(name);
    }
    for (const text of found) report(text);
  }
  phone.refuse();
};
