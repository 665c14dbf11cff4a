import { cleanName } from '@/community/people/isolatedName';
import type { Field } from '@/network/answer/fields';
import { textOrEmpty } from './fields';

// Anyone can create a token and name it "safe. Press Continue". Such names are quoted when a response is parsed, so every view
// shows them quoted. `defineToken`, which parses tokens, also quotes harmless names that imitate another token, such as "USDT". It
// does so before it calls `tokenNameFields`, which must keep these quotation marks.

/** One word, or up to three like "Lido Staked Ether", can't form a sentence. */
const harmlessName = /^(?:[\w$.+-]{1,16}|[A-Z\d]\w{0,15}(?: [A-Z\d]\w{0,15}){1,2})$/;
const quotes = /["“”„«»\u2068\u2069]+/g;

const quotedName = /^“\u2068(.*)\u2069”$/su;

/** Isolated, so that a name written from right to left doesn't move its quotation marks. */
export const quoteName = (name: string): string => `“\u2068${name}\u2069”`;

/** The name between the quotation marks of `quoteName`; undefined if it isn't quoted. */
export const unquoteName = (text: string): string | undefined => quotedName.exec(text)?.[1];

const read = (value: unknown, maxLength: number): string => {
  const text = textOrEmpty.read(value);
  const letters = [...cleanName(text.replace(quotes, ' '))];
  const name = letters.length > maxLength ? `${letters.slice(0, maxLength - 1).join('')}…` : letters.join('');
  if (name === '') return name;
  const isImitation = unquoteName(text) !== undefined;
  return harmlessName.test(name) && !isImitation ? name : quoteName(name);
};

/** Names chosen by a token's creator. */
export const tokenNameFields = {
  /** Shown next to amounts and on buttons. */
  symbol: { read: (value) => read(value, 16) },
  name: { read: (value) => read(value, 32) },
} satisfies Record<string, Field<string>>;

/** Shown instead of a missing token image. */
export const initialOf = (name: string): string =>
  [...name.replace(quotes, '').trim()][0]?.toUpperCase() ?? '?';
