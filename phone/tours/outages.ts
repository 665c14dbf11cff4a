import { findPersistent } from '../findPersistent';
import type { Outage } from '../network';
import type { Phone } from '../phone';
import { describeScreen } from './sight';
import { type ButtonPath, follow, formatButtonPath, goToStart } from './ways';

// Tests pages during outages: first each endpoint fails by itself, then all of them. The rest of the page has to stay, and the
// page has to say what has failed.

/** Seconds of the phone's time in which a page can repeat a request. */
const watchTime = 6;

const countOf = (endpoint: string, among: readonly string[]) =>
  among.filter((one) => one === endpoint).length;

/** Returns the endpoints that were requested too often, compared with a working page. Some polling and retries are normal. */
const findLoops = (asked: readonly string[], usual: readonly string[]) =>
  [...new Set(asked)].filter((endpoint) => countOf(endpoint, asked) > 3 + 3 * countOf(endpoint, usual));

/**
 * Opens a page, during an outage if one is given, and watches it for some seconds or until it refetches in a loop. Returns the
 * requested endpoints. `usual`: those that it requests without an outage.
 */
const openWithout = async (phone: Phone, page: ButtonPath, outage?: Outage, usual?: readonly string[]) => {
  await goToStart(phone, page);
  // Leaves out requests of the previous page.
  await phone.settle();
  await phone.call('clearQueryCache');
  phone.setOutage(outage);
  const start = phone.requestedEndpoints().length;
  const asked = () => phone.requestedEndpoints().slice(start);
  await follow(phone, page);
  const isLoop = () => usual !== undefined && findLoops(asked(), usual).length > 0;
  for (let second = 0; second < watchTime && !isLoop(); second++) await phone.advance(1000);
  return asked();
};

/** Marks the last step of a reported path: "Deposit > without /wallet/coins" is the deposit page while this endpoint fails. */
const without = 'without ';
export const failingEndpointOf = (step = '') =>
  step.startsWith(without) ? step.slice(without.length) : undefined;
/** Stands for the endpoint if all fail: "Deposit > without any response". */
const everything = 'any response';
const outageOf = (name: string): Outage => (name === everything ? 'all' : name);

/** Texts without numbers, as numbers change. */
const wordsIn = (texts: string[]) => texts.filter((text) => /\p{L}{2}/u.test(text) && !/\d/.test(text));

/** Matches texts that report an error, and "--", which stands for a missing number. */
const errorText = /try again|could not|couldn't|can't|--|failed|connection|went wrong/i;

/**
 * Lets each new endpoint fail, then all endpoints of the page, and reports missing content and refetch loops. `testedEndpoints`
 * are those that other pages have already tested; the new ones are added. With `only`, it repeats the test of this endpoint.
 */
export const failEachEndpoint = async (
  phone: Phone,
  page: ButtonPath,
  testedEndpoints: Set<string>,
  report: (text: string) => void,
  only?: string,
) => {
  const openNormally = async () => {
    const asked = await openWithout(phone, page);
    const { texts, route } = await describeScreen(phone);
    return { asked, words: wordsIn(texts), route };
  };
  let normal = await openNormally();
  /** Reports a page that has lost most of its texts and shows no error. */
  const findGaps = async () => {
    const { texts, buttons, route } = await describeScreen(phone);
    const isThere =
      route?.name === normal.route?.name
        ? normal.words.filter((text) => texts.includes(text)).length >= normal.words.length / 2
        : // The page leads to another one, which has to offer something to do.
          buttons.length > 1;
    return isThere || texts.some((text) => errorText.test(text))
      ? []
      : [`only this is left: ${texts.join(' | ').slice(0, 300)}`];
  };
  /** Reports endpoints that are still requested after the page has loaded. */
  const findEndless = async (asked: readonly string[]) => {
    const loops = findLoops(asked, normal.asked);
    if (!loops.length) return [];
    const start = phone.requestedEndpoints().length;
    await phone.advance(watchTime * 1000);
    const later = phone.requestedEndpoints().slice(start);
    return loops.filter((endpoint) => countOf(endpoint, later) > 1);
  };
  const findWithout = async (name: string) => {
    const asked = await openWithout(phone, page, outageOf(name), normal.asked);
    const loops = (await findEndless(asked)).map((endpoint) => `requests ${endpoint} again and again`);
    return [...(await findPersistent(phone, findGaps)), ...loops];
  };
  const endpoints = [...new Set(normal.asked)].filter((endpoint) => !testedEndpoints.has(endpoint));
  const outagesToTest = normal.asked.length ? [...endpoints, everything] : [];
  for (const name of only === undefined ? outagesToTest : [only]) {
    if (name !== everything) testedEndpoints.add(name);
    // The path that fault reports contain.
    phone.page = formatButtonPath([...page, without + name]);
    let found = await findWithout(name);
    if (found.length) {
      // Earlier steps may have changed the page, so it is compared with a new copy.
      normal = await openNormally();
      found = await findWithout(name);
    }
    for (const text of found) report(text);
  }
  phone.setOutage();
};
