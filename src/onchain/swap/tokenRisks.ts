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

/** Facts about the creator's wallet: the letter behind the number, as in "12L", and whether high numbers are a bad sign. */
const historyFacts = { launched: ['L', false], rugged: ['R', true], deploys: ['D', true] } as const;
type HistoryKey = keyof typeof historyFacts;
/** Number of worthless tokens or deployed contracts that causes a warning. */
const minWarning = 10;

const historyValueOf = (list: TokenSecurity['creator_history'] | undefined, key: HistoryKey) =>
  toOptionalText(list?.find((entry) => entry.key === key)?.value);

/**
 * Summarizes the creator's history: launched tokens, tokens that became worthless, and deployed contracts. Missing numbers count
 * as safe, unlike in `rateCreator`.
 */
export const getMultipleValue = (
  list: TokenSecurity['creator_history'] | undefined,
): 'Unknown' | Record<HistoryKey, HistoryFact> => {
  const valueOf = (key: HistoryKey) => historyValueOf(list, key);
  const factOf = (key: HistoryKey): HistoryFact => {
    const [unit, isBad] = historyFacts[key];
    const text = valueOf(key);
    const isTooMany = isBad && Number(text ?? 0) >= minWarning;
    return { riskLevel: isTooMany ? 'Warning' : 'Safe', value: `${text ?? '--'}${unit}` };
  };
  if (!valueOf('launched') && !valueOf('rugged') && !valueOf('deploys')) return 'Unknown';
  return { launched: factOf('launched'), rugged: factOf('rugged'), deploys: factOf('deploys') };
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
  const hasLevel = (level: TokenRiskLevel) => facts.some(({ riskLevel }) => riskLevel === level);
  return { level: hasLevel('Warning') ? 'Warning' : hasLevel('Unknown') ? 'Unknown' : 'Safe', facts };
};

export interface CheckResult {
  level: TokenRiskLevel;
  /** A text id, or a number in percent. */
  value: { text: PlainMessageId } | { percent: string };
}

const unknown: CheckResult = { level: 'Unknown', value: { text: 'onchain_risk_unknown' } };
/** `risky`: the value of the flag that counts as a finding, with the given level. */
const rateFlag = (flagValue: boolean | undefined, risky: boolean, level: TokenRiskLevel): CheckResult =>
  flagValue === undefined
    ? unknown
    : {
        level: flagValue === risky ? level : 'Safe',
        value: { text: flagValue ? 'onchain_risk_yes' : 'word_no' },
      };
const ratePercent = (percent: string, warning: number, danger: number): CheckResult => {
  if (!isKnownNumber(percent)) return unknown;
  const size = Number(percent);
  const risky = size > danger ? 'Danger' : 'Warning';
  return { level: size > warning ? risky : 'Safe', value: { percent } };
};

// Taxes in percent
export const notableTax = 5;
export const highTax = 20;

/** Security checks of a token, most important first. */
export const tokenChecks = {
  /** A honeypot can be bought, but not sold again. */
  honeypot: (facts) => rateFlag(facts.is_honeypot, true, 'Danger'),
  liquidity: (facts) => rateFlag(facts.is_liquidity_sufficient, false, 'Warning'),
  buy_tax: (facts) => ratePercent(facts.buy_tax_percent, notableTax, highTax),
  sell_tax: (facts) => ratePercent(facts.sell_tax_percent, notableTax, highTax),
  open_source: (facts) => rateFlag(facts.is_open_source, false, 'Warning'),
  /** The contract's owner has given up control. Upgradable contracts can still change. */
  renounced: (facts) => rateFlag(facts.is_renounced, false, 'Warning'),
  mintable: (facts) => rateFlag(facts.is_mintable, true, 'Warning'),
  blacklist: (facts) => rateFlag(facts.is_blacklisting, true, 'Warning'),
  /** Share of the ten largest holders, in percent of the supply. */
  top_10: (facts) => ratePercent(facts.top_10_percent, 30, 60),
} as const satisfies Record<string, (facts: TokenSecurity) => CheckResult>;
export type TokenCheck = keyof typeof tokenChecks;

const levelsOf = (facts: TokenSecurity): TokenRiskLevel[] => [
  ...Object.values(tokenChecks).map((check) => check(facts).level),
  rateCreator(facts).level,
];

/**
 * Number of checks that found a risk, with the level "Warning" or "Danger". If the server warns of the token, the result is at
 * least 1, as its warning can have other reasons than these checks.
 */
export const countFindings = (facts: TokenSecurity, hasServerWarning = false): number =>
  levelsOf(facts).filter((level) => level === 'Warning' || level === 'Danger').length ||
  Number(hasServerWarning);

/**
 * Whether the result of any check is unknown, or whether the server warns of the token. Then a token without findings isn't
 * necessarily safe.
 */
export const isPartlyUnknown = (facts: TokenSecurity, hasServerWarning: boolean | undefined): boolean =>
  hasServerWarning === undefined || levelsOf(facts).includes('Unknown');
