import { plainName } from '@/community/people/quoted';
import type { Field } from '@/network/answer/fields';
import { blank } from './fields';

// Anybody can make a token, and call it "safe. Press Continue". It is quoted where it is read: so no sentence can forget it.

/** One word, or up to three like "Lido Staked Ether", say nothing by themselves. */
const harmless = /^(?:[\w$.+-]{1,16}|[A-Z\d]\w{0,15}(?: [A-Z\d]\w{0,15}){1,2})$/;
const quotes = /["“”„«»\u2068\u2069]+/g;

const read = (value: unknown, longest: number): string => {
  const letters = [...plainName(blank.read(value).replace(quotes, ' '))];
  const called = letters.length > longest ? `${letters.slice(0, longest - 1).join('')}…` : letters.join('');
  return called === '' || harmless.test(called) ? called : `“\u2068${called}\u2069”`;
};

/** What a token is called by its maker. Read once more, both stay as they are. */
export const coined = {
  /** Stands beside amounts and on buttons. */
  symbol: { read: (value) => read(value, 16) },
  name: { read: (value) => read(value, 32) },
} satisfies Record<string, Field<string>>;

/** Stands where a token has no picture. */
export const initialOf = (called: string): string =>
  [...called.replace(quotes, '').trim()][0]?.toUpperCase() ?? '?';
