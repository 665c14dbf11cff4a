import type { PlainMessageId } from '@/base/texts/translate';
import { textOf } from '@/network/answer/fields';
import { named } from '@/network/named';
import { isKnown } from '@/onchain/amounts';
import type { TokenSecurity } from '@/onchain/records/tokens';

/** What a check of a token has found. What nobody knows is no good news, and no finding either. */
export const TokenRiskLevel = named('Safe', 'Warning', 'Danger', 'Unknown');
export type TokenRiskLevel = keyof typeof TokenRiskLevel;

interface HistoryFact {
  riskLevel: TokenRiskLevel;
  value: string;
}

/** Of the wallet that made the token: what it is called by, and whether much of it is bad. */
const historyFacts = { launched: ['L', false], rugged: ['R', true], deploys: ['D', true] } as const;
type HistoryKey = keyof typeof historyFacts;
const many = 10;

const toldOf = (list: TokenSecurity['creator_history'] | undefined, key: HistoryKey) =>
  textOf(list?.find((one) => one.key === key)?.value);

/** What else the token's maker has done: tokens launched, tokens left worthless, contracts made. */
export const getMultipleValue = (
  list: TokenSecurity['creator_history'] | undefined,
): 'Unknown' | Record<HistoryKey, HistoryFact> => {
  const told = (key: HistoryKey) => toldOf(list, key);
  const fact = (key: HistoryKey): HistoryFact => {
    const [unit, isBad] = historyFacts[key];
    const text = told(key);
    const isMany = isBad && Number(text ?? 0) >= many;
    return { riskLevel: isMany ? 'Warning' : 'Safe', value: `${text ?? '--'}${unit}` };
  };
  if (!told('launched') && !told('rugged') && !told('deploys')) return 'Unknown';
  return { launched: fact('launched'), rugged: fact('rugged'), deploys: fact('deploys') };
};

/** What the maker's history says in all. A number that nobody tells is no good sign. */
export const judgeMaker = ({
  creator_history: list,
}: TokenSecurity): { level: TokenRiskLevel; facts: HistoryFact[] } => {
  const history = getMultipleValue(list);
  if (history === 'Unknown') return { level: 'Unknown', facts: [] };
  const facts = (['launched', 'rugged', 'deploys'] as const).map((key): HistoryFact =>
    toldOf(list, key) === undefined ? { ...history[key], riskLevel: 'Unknown' } : history[key],
  );
  const has = (level: TokenRiskLevel) => facts.some(({ riskLevel }) => riskLevel === level);
  return { level: has('Warning') ? 'Warning' : has('Unknown') ? 'Unknown' : 'Safe', facts };
};

export interface Judged {
  level: TokenRiskLevel;
  /** A text of ours, or a figure in percent. */
  value: { text: PlainMessageId } | { percent: string };
}

const unknown: Judged = { level: 'Unknown', value: { text: 'onchain_risk_unknown' } };
const yesNo = (isSo: boolean | undefined, bad: boolean, level: TokenRiskLevel): Judged =>
  isSo === undefined
    ? unknown
    : {
        level: isSo === bad ? level : 'Safe',
        value: { text: isSo ? 'onchain_risk_yes' : 'word_no' },
      };
const limited = (percent: string, warning: number, danger: number): Judged => {
  if (!isKnown(percent)) return unknown;
  const size = Number(percent);
  const bad = size > danger ? 'Danger' : 'Warning';
  return { level: size > warning ? bad : 'Safe', value: { percent } };
};

// In percent.
export const notableTax = 5;
export const highTax = 20;

/** What is checked of every token, the weightiest first. */
export const tokenChecks = {
  honeypot: (facts) => yesNo(facts.is_honeypot, true, 'Danger'),
  liquidity: (facts) => yesNo(facts.is_liquidity_sufficient, false, 'Warning'),
  buy_tax: (facts) => limited(facts.buy_tax_percent, notableTax, highTax),
  sell_tax: (facts) => limited(facts.sell_tax_percent, notableTax, highTax),
  open_source: (facts) => yesNo(facts.is_open_source, false, 'Warning'),
  renounced: (facts) => yesNo(facts.is_renounced, false, 'Warning'),
  mintable: (facts) => yesNo(facts.is_mintable, true, 'Warning'),
  blacklist: (facts) => yesNo(facts.is_blacklisting, true, 'Warning'),
  top_10: (facts) => limited(facts.top_10_percent, 30, 60),
} as const satisfies Record<string, (facts: TokenSecurity) => Judged>;
export type TokenCheck = keyof typeof tokenChecks;

const levelsOf = (facts: TokenSecurity): TokenRiskLevel[] => [
  ...Object.values(tokenChecks).map((check) => check(facts).level),
  judgeMaker(facts).level,
];

/** How many checks speak against a token. */
export const countFindings = (facts: TokenSecurity): number =>
  levelsOf(facts).filter((level) => level === 'Warning' || level === 'Danger').length;

/** Whether something could not be checked: then no finding is no good news. */
export const isPartlyUnknown = (facts: TokenSecurity): boolean => levelsOf(facts).includes('Unknown');
