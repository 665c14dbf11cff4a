import { traders } from '../sandbox/onchain/traders/traders';

/** A failed page, texts that were not found or whose values were never filled in, and the raw words of servers. */
const faulty =
  /^[a-z]+(_[a-z\d]+)+$|\bnew_|ran into a problem|, (plural|select),|\{\w+\}|NaN|undefined|\bnull\b|\b1970\b|\[object /;

/** Some people call themselves as servers call things. */
const people = new Set(traders.map(({ name }) => name));

/** Texts that nobody should read. */
export const faultyTexts = (texts: string[]) => {
  // Somebody may have been born then.
  const isYear = (text: string) => text === '1970' && texts.includes('1971');
  return texts.filter((text) => faulty.test(text) && !people.has(text) && !isYear(text));
};
