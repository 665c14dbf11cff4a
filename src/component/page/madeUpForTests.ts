import { act, cleanup } from '@testing-library/react';
import { vi } from 'vitest';
import { notifyUserChange } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { type HttpReply, httpClient } from '@/platform/connection/httpClient';

// What views make of figures that nobody has told: no zero, no sign, and no sum may come of them.

/** Numbers also come as texts. What only names something is no figure. */
const isFigure = (name: string, value: unknown) =>
  !/(^|_)(id|from|code|token|cursor)$/.test(name) &&
  (typeof value === 'number' || (typeof value === 'string' && value.trim() !== '')) &&
  Number.isFinite(Number(value));

/** The same with no more than so many entries in each of its lists. */
const shortened = (value: unknown, most: number): unknown => {
  if (Array.isArray(value)) return value.slice(0, most).map((entry) => shortened(entry, most));
  if (!isRecord(value)) return value;
  return Object.fromEntries(Object.entries(value).map(([name, inner]) => [name, shortened(inner, most)]));
};

/** The places of all figures in an answer. Those of a list's entries are one place. */
const placesIn = (value: unknown, place = ''): string[] => {
  if (Array.isArray(value)) return value.flatMap((entry) => placesIn(entry, place));
  if (!isRecord(value)) return [];
  return Object.entries(value).flatMap(([name, inner]) =>
    isFigure(name, inner) ? `${place}.${name}` : placesIn(inner, `${place}.${name}`),
  );
};
const without = (value: unknown, missing: string, place = ''): unknown => {
  if (Array.isArray(value)) return value.map((entry) => without(entry, missing, place));
  if (!isRecord(value) || !missing.startsWith(place)) return value;
  return Object.fromEntries(
    Object.entries(value).flatMap(([name, inner]) =>
      `${place}.${name}` === missing ? [] : [[name, without(inner, missing, `${place}.${name}`)]],
    ),
  );
};

const hasOwnText = ({ childNodes }: Element) =>
  [...childNodes].some(({ nodeType, textContent }) => nodeType === 3 && textContent?.trim());
/** What can be read: an amount with its unit is one text. */
const textsOf = (element: Element): string[] =>
  hasOwnText(element) ? [element.textContent ?? ''] : [...element.children].flatMap(textsOf);

const countOf = (texts: readonly string[]) => {
  const counts = new Map<string, number>();
  for (const text of texts) counts.set(text, (counts.get(text) ?? 0) + 1);
  return counts;
};

const numbersIn = (text: string) => text.match(/[+−-]?\d[\d.,]*%?/g) ?? [];
/** A number that was told before may stand elsewhere by now; a zero is no such. */
const isMadeUp = (text: string, numbers: ReadonlySet<string>) =>
  /NaN|undefined|null/.test(text) ||
  numbersIn(text).some((number) => !numbers.has(number) || !/[1-9]/.test(number));

interface Choice {
  /** The answers whose figures are left out, by a part of their address. Others come as they are. */
  from: RegExp;
  /** Figures that say something where they are missing: no stop-loss, no leverage. */
  optional?: RegExp;
  /** How many entries are left in each of their lists: each draw of a long one takes a second. */
  most?: number;
}

/**
 * Draws a view with whole answers, then once for each figure in these, without that one. Gives each text that it says then and
 * did not say before, if that has a new number or a zero, and no "--":
 *
 *     expect(await findInventedFigures(() => render(<Orders />), { from: /orders/ })).toEqual([]);
 *
 * Servers are asked once; from then on their answers come from memory, and time stands still.
 */
export const findInventedFigures = async (
  draw: () => unknown,
  { from, optional, most = 4 }: Choice,
): Promise<string[]> => {
  const time = Date.now();
  const clock = vi.spyOn(Date, 'now').mockImplementation(() => time);
  const { request } = httpClient;
  const answers = new Map<string, Promise<HttpReply>>();
  let [missing, underWay] = ['', 0];
  const client = vi.spyOn(httpClient, 'request').mockImplementation(async (asked) => {
    const key = JSON.stringify([asked.method, httpClient.getUri(asked), asked.data]);
    const isMeant = from.test(asked.url);
    const known =
      answers.get(key) ??
      request({ ...asked, signal: undefined }).then((reply) =>
        isMeant ? { ...reply, data: shortened(reply.data, most) } : reply,
      );
    answers.set(key, known);
    underWay += 1;
    try {
      const reply = await known;
      return isMeant ? { ...reply, data: without(reply.data, missing) } : reply;
    } finally {
      underWay -= 1;
    }
  });

  /** What the view says once no further answer or text has come for so many turns. */
  const saidAfter = async (turns: number) => {
    cleanup();
    localStorage.clear();
    notifyUserChange();
    await draw();
    let texts: string[] = [];
    for (let still = 0; still < turns; still += 1) {
      await act(() => new Promise((resolve) => setTimeout(resolve, 5)));
      const next = textsOf(document.body);
      if (underWay || next.join() !== texts.join()) still = 0;
      texts = next;
    }
    return texts;
  };

  const whole = await saidAfter(100);
  const known = countOf(whole);
  const numbers = new Set(whole.flatMap(numbersIn));
  const places = new Set<string>();
  for (const [key, answer] of answers)
    if (from.test(key))
      for (const place of placesIn((await answer).data)) if (!optional?.test(place)) places.add(place);
  if (!places.size) throw new Error(`No answer from ${String(from)} has figures to leave out`);
  const wrong: string[] = [];
  for (const place of places) {
    missing = place;
    for (const [text, count] of countOf(await saidAfter(4)))
      if (count > (known.get(text) ?? 0) && !text.includes('--') && isMadeUp(text, numbers))
        wrong.push(`${text} without ${place}`);
  }
  clock.mockRestore();
  client.mockRestore();
  return wrong;
};
