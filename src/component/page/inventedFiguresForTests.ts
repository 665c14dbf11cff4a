import { act, cleanup } from '@testing-library/react';
import { vi } from 'vitest';
import { notifyUserChange } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { type HttpReply, httpClient } from '@/platform/connection/httpClient';

// Checks which numbers a view invents if the server omits them: missing values must not result in a zero, a sign or a sum.

/** Whether a field is a number, possibly as string. Excludes ids and similar fields. */
const isFigure = (name: string, value: unknown) =>
  !/(^|_)(id|from|code|token|cursor)$/.test(name) &&
  (typeof value === 'number' || (typeof value === 'string' && value.trim() !== '')) &&
  Number.isFinite(Number(value));

/** Limits all lists in a response to this number of entries. */
const limitLists = (value: unknown, maxLength: number): unknown => {
  if (Array.isArray(value)) return value.slice(0, maxLength).map((entry) => limitLists(entry, maxLength));
  if (!isRecord(value)) return value;
  return Object.fromEntries(
    Object.entries(value).map(([name, inner]) => [name, limitLists(inner, maxLength)]),
  );
};

/** Paths of all numbers in a response. Entries of a list share the same path. */
const pathsIn = (value: unknown, path = ''): string[] => {
  if (Array.isArray(value)) return value.flatMap((entry) => pathsIn(entry, path));
  if (!isRecord(value)) return [];
  return Object.entries(value).flatMap(([name, inner]) =>
    isFigure(name, inner) ? `${path}.${name}` : pathsIn(inner, `${path}.${name}`),
  );
};
/** Copy of a response without the number at the path `missing`. */
const omitField = (value: unknown, missing: string, path = ''): unknown => {
  if (Array.isArray(value)) return value.map((entry) => omitField(entry, missing, path));
  if (!isRecord(value) || !missing.startsWith(path)) return value;
  return Object.fromEntries(
    Object.entries(value).flatMap(([name, inner]) =>
      `${path}.${name}` === missing ? [] : [[name, omitField(inner, missing, `${path}.${name}`)]],
    ),
  );
};

const hasOwnText = ({ childNodes }: Element) =>
  [...childNodes].some(({ nodeType, textContent }) => nodeType === 3 && textContent?.trim());
/** Texts as they are read: an amount and its unit are one text. */
const textsOf = (element: Element): string[] =>
  hasOwnText(element) ? [element.textContent ?? ''] : [...element.children].flatMap(textsOf);

const countOf = (texts: readonly string[]) => {
  const counts = new Map<string, number>();
  for (const text of texts) counts.set(text, (counts.get(text) ?? 0) + 1);
  return counts;
};

const numbersIn = (text: string) => text.match(/[+−-]?\d[\d.,]*%?/g) ?? [];
/** Known numbers may appear in another place. Zeros never count as known. */
const isInvented = (text: string, numbers: ReadonlySet<string>) =>
  /NaN|undefined|null/.test(text) ||
  numbersIn(text).some((number) => !numbers.has(number) || !/[1-9]/.test(number));

interface Choice {
  /** Selects responses by their address. Others stay complete. */
  from: RegExp;
  /** Fields that may be missing, such as the stop-loss. */
  optional?: RegExp;
  /** Maximum number of entries per list, as rendering long lists takes a second each time. */
  maxEntries?: number;
}

/**
 * Renders a view with complete responses, then once for each number without it. Returns the texts that appear only then, if they
 * contain a new number or a zero but no "--":
 * expect(await findInventedFigures(() => render(<Orders />), { from: /orders/ })).toEqual([]);
 * Each request is sent only once, and time is frozen.
 */
export const findInventedFigures = async (
  renderView: () => unknown,
  { from, optional, maxEntries = 4 }: Choice,
): Promise<string[]> => {
  const time = Date.now();
  const clock = vi.spyOn(Date, 'now').mockImplementation(() => time);
  const { request } = httpClient;
  const responses = new Map<string, Promise<HttpReply>>();
  // `missing` is the path of the number that is left out at the moment. Empty for complete responses.
  let [missing, pendingCount] = ['', 0];
  const client = vi.spyOn(httpClient, 'request').mockImplementation(async (options) => {
    const key = JSON.stringify([options.method, httpClient.getUri(options), options.data]);
    const isSelected = from.test(options.url);
    const pendingReply =
      responses.get(key) ??
      // Sent without the signal of the first view, as later ones need the response too.
      request({ ...options, signal: undefined }).then((response) =>
        isSelected ? { ...response, data: limitLists(response.data, maxEntries) } : response,
      );
    responses.set(key, pendingReply);
    pendingCount += 1;
    try {
      const response = await pendingReply;
      return isSelected ? { ...response, data: omitField(response.data, missing) } : response;
    } finally {
      pendingCount -= 1;
    }
  });

  /** Renders the view, and returns its texts once no response or text has changed for this number of turns of 5 ms. */
  const textsAfter = async (turns: number) => {
    cleanup();
    localStorage.clear();
    // Drops cached responses, so that the view requests them again.
    notifyUserChange();
    await renderView();
    let texts: string[] = [];
    for (let stableTurns = 0; stableTurns < turns; stableTurns += 1) {
      await act(() => new Promise((resolve) => setTimeout(resolve, 5)));
      const next = textsOf(document.body);
      if (pendingCount || next.join() !== texts.join()) stableTurns = 0;
      texts = next;
    }
    return texts;
  };

  // The first rendering has to load everything. Later ones reuse the responses, so they need fewer turns.
  const completeTexts = await textsAfter(100);
  const knownCounts = countOf(completeTexts);
  const numbers = new Set(completeTexts.flatMap(numbersIn));
  const selectedResponses = [...responses].filter(([key]) => from.test(key)).map(([, response]) => response);
  const allPaths = (await Promise.all(selectedResponses)).flatMap(({ data }) => pathsIn(data));
  const paths = new Set(allPaths.filter((path) => !optional?.test(path)));
  if (!paths.size) throw new Error(`No answer from ${String(from)} has figures to leave out`);
  const inventedTexts: string[] = [];
  for (const path of paths) {
    missing = path;
    for (const [text, count] of countOf(await textsAfter(4))) {
      const isNew = count > (knownCounts.get(text) ?? 0);
      if (isNew && !text.includes('--') && isInvented(text, numbers))
        inventedTexts.push(`${text} without ${path}`);
    }
  }
  clock.mockRestore();
  client.mockRestore();
  return inventedTexts;
};
