import { traders } from '../sandbox/onchain/traders/traders';

/**
 * Ids of missing texts, the error page, texts without their values, and raw values such as "undefined". The year 1970 is that of
 * the time 0.
 */
const faulty =
  /^[a-z]+(_[a-z\d]+)+$|\bnew_|ran into a problem|, (plural|select),|\{\w+\}|NaN|undefined|\bnull\b|\b1970\b|\[object /;

/** Names of traders can look like raw values. */
const people = new Set(traders.map(({ name }) => name));

/** Returns the texts that users should never see. */
export const faultyTexts = (texts: string[]) => {
  // A list of years of birth may contain 1970.
  const isYear = (text: string) => text === '1970' && texts.includes('1971');
  return texts.filter((text) => faulty.test(text) && !people.has(text) && !isYear(text));
};
