import { lasting } from '../lasting';
import type { Phone } from '../phone';
import { lookAt } from './sight';
import { follow, go, goToStart, type Way, writeWay } from './ways';

// Servers fail at one question of a page after the other. The rest of the page stands all the same, and says what has failed.

const countOf = (asked: string[], question?: string) => asked.filter((one) => one === question).length;

/** Seconds of the phone in which a question can be asked anew. */
const watched = 6;

/**
 * Opens a page for which a question fails, stays until that was asked too often or not any more, and tells all questions so far.
 */
const openWithout = async (phone: Phone, page: Way, question?: string, mostTimes = Infinity) => {
  await goToStart(phone, page);
  // What is asked there is none of this page's questions.
  await phone.settle();
  await phone.ask('forgetAnswers');
  phone.refuse(question);
  const start = phone.asked().length;
  const asked = () => phone.asked().slice(start);
  await follow(phone, page);
  for (let second = 0; second < watched && countOf(asked(), question) <= mostTimes; second++)
    await phone.passSecond();
  return asked();
};

const without = 'without ';

/** Walks a way that a fault has told. */
export const walk = async (phone: Phone, way: Way) => {
  const last = way.at(-1) ?? '';
  if (last.startsWith(without)) await openWithout(phone, way.slice(0, -1), last.slice(without.length));
  else if (!(await go(phone, way))) throw new Error('This way has gone.');
};

/** Words stand as long as the page does; figures come and go. */
const wordsIn = (texts: string[]) => texts.filter((text) => /\p{L}{2}/u.test(text) && !/\d/.test(text));

const tellsFailure = /try again|could not|couldn't|can't|--|failed|connection|went wrong/i;

/** Lets each question fail that hasn't failed yet, and tells what is wrong with the page then. */
export const refuseEach = async (
  phone: Phone,
  page: Way,
  refused: Set<string>,
  tell: (text: string) => void,
) => {
  const openWhole = async () => {
    const asked = await openWithout(phone, page);
    const { texts, route } = await lookAt(phone);
    return { asked, words: wordsIn(texts), route };
  };
  let whole = await openWhole();
  /** Nothing tells why most of the page is gone. */
  const bare = async () => {
    const { texts, buttons, route } = await lookAt(phone);
    const isThere =
      route?.name === whole.route?.name
        ? whole.words.filter((text) => texts.includes(text)).length >= whole.words.length / 2
        : // What leads on to another page stands, and can be tried again.
          buttons.length > 1;
    return isThere || texts.some((text) => tellsFailure.test(text))
      ? []
      : [`only this is left: ${texts.join(' | ').slice(0, 300)}`];
  };
  const findWithout = async (question: string) => {
    // Some ask at intervals, or once more, but nobody for ever.
    const mostTimes = 3 + 3 * countOf(whole.asked, question);
    const asked = await openWithout(phone, page, question, mostTimes);
    const isEndless = countOf(asked, question) > mostTimes;
    return [...(await lasting(phone, bare)), ...(isEndless ? ['asks again and again'] : [])];
  };
  for (const question of new Set(whole.asked)) {
    if (refused.has(question)) continue;
    refused.add(question);
    phone.page = writeWay([...page, without + question]);
    let found = await findWithout(question);
    if (found.length) {
      // What was done before may have changed the page.
      whole = await openWhole();
      found = await findWithout(question);
    }
    for (const text of found) tell(text);
  }
  phone.refuse();
};
