import { lasting } from './lasting';
import type { Phone } from './phone';
import { lookAt } from './sight';
import { follow, go, goHome, home, type Way, writeWay } from './ways';

// Servers refuse one question of a page after the other. The rest of the page stands all the same, and says what has failed.

const countOf = (asked: string[], question?: string) => asked.filter((one) => one === question).length;

/** Looks so many times whether a question is asked anew: rests of the phone, not seconds, which are short on a busy machine. */
const rests = 10;

/** Opens a page for which a question is refused, stays until that was asked too often or not any more, and tells all questions so far. */
const openRefused = async (phone: Phone, page: Way, question?: string, mostTimes = Infinity) => {
  await goHome(phone);
  // What the home page asks is none of this page's questions.
  if (page[0] !== home) await phone.settle();
  await phone.ask('forgetAnswers');
  phone.refuse(question);
  const start = phone.asked().length;
  const asked = () => phone.asked().slice(start);
  await follow(phone, page);
  for (let rest = 0; rest < rests && countOf(asked(), question) <= mostTimes; rest++)
    await phone.settle(1000);
  return asked;
};

const without = 'without ';

/** Walks a way that a fault has told. */
export const walk = async (phone: Phone, way: Way) => {
  const last = way.at(-1) ?? '';
  if (last.startsWith(without)) await openRefused(phone, way.slice(0, -1), last.slice(without.length));
  else if (!(await go(phone, way))) throw new Error('This way has gone.');
};

/** Words stand as long as the page does; figures come and go. */
const wordsIn = (texts: string[]) => texts.filter((text) => /\p{L}{2}/u.test(text) && !/\d/.test(text));

const tellsFailure = /try again|could not|couldn't|can't|--|failed|connection/i;

/** Refuses each question that hasn't been refused yet, and tells what is wrong with the page then. */
export const refuseEach = async (
  phone: Phone,
  page: Way,
  refused: Set<string>,
  tell: (text: string) => void,
) => {
  const usual = (await openRefused(phone, page))();
  const words = wordsIn((await lookAt(phone)).texts);
  /** Nothing tells why most of the page is gone. */
  const bare = async () => {
    const { texts } = await lookAt(phone);
    const isThere = words.filter((text) => texts.includes(text)).length >= words.length / 2;
    return isThere || texts.some((text) => tellsFailure.test(text))
      ? []
      : [`only this is left: ${texts.join(' | ')}`];
  };
  for (const question of new Set(usual)) {
    if (refused.has(question)) continue;
    refused.add(question);
    phone.page = writeWay([...page, without + question]);
    // Some ask at intervals, or once more, but nobody for ever.
    const mostTimes = 3 + 3 * countOf(usual, question);
    const asked = await openRefused(phone, page, question, mostTimes);
    for (const text of await lasting(phone, bare)) tell(text);
    if (countOf(asked(), question) > mostTimes) tell('asks again and again');
  }
  phone.refuse();
};
