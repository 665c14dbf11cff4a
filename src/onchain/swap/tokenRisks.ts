import type { PlainMessageId } from '@/base/texts/translate';
import { toOptionalText } from '@/network/answer/fields';
import { stringEnum } from '@/network/stringEnum';
import { isKnownNumber } from '@/onchain/amounts';
import type { TokenSecurity } from '@/onchain/records/tokens';

/** Result of a security check. "Unknown" is neither safe nor a finding. */
export const TokenRiskLevel = stringEnum('Safe', 'Warning', 'Danger', 'Unknown');
export type TokenRiskLevel = keyof typeof TokenRiskLevel;

interface HistoryFact {
  riskLevel: TokenRiskLevel;
  value: string;
}

/** Facts about the creator's wallet: the unit in texts, and whether high numbers are a bad sign. */
const historyFacts = { launched: ['L', false], rugged: ['R', true], deploys: ['D', true] } as const;
type HistoryKey = keyof typeof historyFacts;
const minWarning = 10;

const historyValueOf = (list: TokenSecurity['creator_history'] | undefined, key: HistoryKey) =>
  toOptionalText(list?.find((one) => one.key === key)?.value);

/** Summarizes the creator's history: launched tokens, tokens that became worthless, and deployed contracts. */
export const getMultipleValue = (
  list: TokenSecurity['creator_history'] | undefined,
): 'Unknown' | Record<HistoryKey, HistoryFact> => {
  const told = (key: HistoryKey) => historyValueOf(list, key);
  const fact = (key: HistoryKey): HistoryFact => {
    const [unit, isBad] = historyFacts[key];
    const text = told(key);
    const isMany = isBad && Number(text ?? 0) >= minWarning;
    return { riskLevel: isMany ? 'Warning' : 'Safe', value: `${text ?? '--'}${unit}` };
  };
  if (!told('launched') && !told('rugged') && !told('deploys')) return 'Unknown';
  return { launched: fact('launched'), rugged: fact('rugged'), deploys: fact('deploys') };
};

/** Overall result of the creator's history. Missing numbers are unknown, not safe. */
export const rateCreator = ({
  creator_history: list,
}: TokenSecurity): { level: TokenRiskLevel; facts: HistoryFact[] } => {
  const history = getMultipleValue(list);
  if (history === 'Unknown') return { level: 'Unknown', facts: [] };
  const facts = (['launched', 'rugged', 'deploys'] as const).map((key): HistoryFact =>
    historyValueOf(list, key) === undefined ? { ...history[key], riskLevel: 'Unknown' } : history[key],
  );
  const has = (level: TokenRiskLevel) => facts.some(({ riskLevel }) => riskLevel === level);
  return { level: has('Warning') ? 'Warning' : has('Unknown') ? 'Unknown' : 'Safe', facts };
};

export interface CheckResult {
  level: TokenRiskLevel;
  /** A text id, or a number in percent. */
  value: { text: PlainMessageId } | { percent: string };
}

const unknown: CheckResult = { level: 'Unknown', value: { text: 'onchain_risk_unknown' } };
const judgeFlag = (isAlreadyApplied: boolean | undefined, bad: boolean, level: TokenRiskLevel): CheckResult =>
  isAlreadyApplied === undefined
    ? unknown
    : {
        level: isAlreadyApplied === bad ? level : 'Safe',
        value: { text: isAlreadyApplied ? 'onchain_risk_yes' : 'word_no' },
      };
const judgePercent = (percent: string, warning: number, danger: number): CheckResult => {
  if (!isKnownNumber(percent)) return unknown;
  const size = Number(percent);
  const bad = size > danger ? 'Danger' : 'Warning';
  return { level: size > warning ? bad : 'Safe', value: { percent } };
};

// Taxes in percent
export const notableTax = 5;
export const highTax = 20;

/** Security checks of a token, most important first. */
export const tokenChecks = {
  honeypot: (facts) => judgeFlag(facts.is_honeypot, true, 'Danger'),
  liquidity: (facts) => judgeFlag(facts.is_liquidity_sufficient, false, 'Warning'),
  buy_tax: (facts) => judgePercent(facts.buy_tax_percent, notableTax, highTax),
  sell_tax: (facts) => judgePercent(facts.sell_tax_percent, notableTax, highTax),
  open_source: (facts) => judgeFlag(facts.is_open_source, false, 'Warning'),
  renounced: (facts) => judgeFlag(facts.is_renounced, false, 'Warning'),
  mintable: (facts) => judgeFlag(facts.is_mintable, true, 'Warning'),
  blacklist: (facts) => judgeFlag(facts.is_blacklisting, true, 'Warning'),
  top_10: (facts) => judgePercent(facts.top_10_percent, 30, 60),
} as const satisfies Record<string, (facts: TokenSecurity) => CheckResult>;
export type TokenCheck = keyof typeof tokenChecks;

const levelsOf = (facts: TokenSecurity): TokenRiskLevel[] => [
  ...Object.values(tokenChecks).map((check) => check(facts).level),
  rateCreator(facts).level,
];

/** Number of checks with a warning. */
export const countFindings = (facts: TokenSecurity): number =>
  levelsOf(facts).filter((level) => level === 'Warning' || level === 'Danger').length;

/** Whether the result of any check is unknown. Then a token without findings isn't necessarily safe. */
export const isPartlyUnknown = (facts: TokenSecurity): boolean => levelsOf(facts).includes('Unknown');
