import type { PlainMessageId } from '@/base/texts/translate';
import { toOptionalText } from '@/network/answer/fields';
import { stringEnum } from '@/network/stringEnum';
import { isKnownNumber } from '@/onchain/amounts';
import type { TokenSecurity } from '@/onchain/records/tokenDetail';

/** Result of a security check. "Unknown" is neither safe nor a finding. */
export const TokenRiskLevel = stringEnum('Safe', 'Warning', 'Danger', 'Unknown');
export type TokenRiskLevel = keyof typeof TokenRiskLevel;

// The security check of a token also rates its creator by earlier tokens: many that became worthless are a warning.

/** A number from the history of the creator's wallet. */
interface CreatorFigure {
  riskLevel: TokenRiskLevel;
  value: string;
}

/** `unit` is the letter behind the number, as in "12L". `isRisky`: high numbers are a bad sign. */
const creatorFigures = {
  launched: { unit: 'L', isRisky: false },
  rugged: { unit: 'R', isRisky: true },
  deploys: { unit: 'D', isRisky: true },
} as const;
type CreatorKey = keyof typeof creatorFigures;
/** Number of worthless tokens or deployed contracts that causes a warning. */
const minWarning = 10;

const creatorValueOf = (list: TokenSecurity['creator_history'] | undefined, key: CreatorKey) =>
  toOptionalText(list?.find((entry) => entry.key === key)?.value);

/**
 * Formats the creator's numbers of launched tokens, of tokens that became worthless ("rugged"), and of deployed contracts. Returns
 * "Unknown" if all three are missing. Only looks for numbers that are too high: `rateCreator` also finds missing ones.
 */
export const getMultipleValue = (
  list: TokenSecurity['creator_history'] | undefined,
): 'Unknown' | Record<CreatorKey, CreatorFigure> => {
  const valueOf = (key: CreatorKey) => creatorValueOf(list, key);
  const figureOf = (key: CreatorKey): CreatorFigure => {
    const { unit, isRisky } = creatorFigures[key];
    const text = valueOf(key);
    const isTooMany = isRisky && Number(text ?? 0) >= minWarning;
    return { riskLevel: isTooMany ? 'Warning' : 'Safe', value: `${text ?? '--'}${unit}` };
  };
  if (!valueOf('launched') && !valueOf('rugged') && !valueOf('deploys')) return 'Unknown';
  return { launched: figureOf('launched'), rugged: figureOf('rugged'), deploys: figureOf('deploys') };
};

/** Rates the creator's history as a whole, and each number in it. */
export const rateCreator = ({
  creator_history: list,
}: TokenSecurity): { level: TokenRiskLevel; figures: CreatorFigure[] } => {
  const history = getMultipleValue(list);
  if (history === 'Unknown') return { level: 'Unknown', figures: [] };
  const figures = (['launched', 'rugged', 'deploys'] as const).map((key): CreatorFigure => {
    const isMissing = creatorValueOf(list, key) === undefined;
    return isMissing ? { ...history[key], riskLevel: 'Unknown' } : history[key];
  });
  const levels = new Set(figures.map(({ riskLevel }) => riskLevel));
  if (levels.has('Warning')) return { level: 'Warning', figures };
  return { level: levels.has('Unknown') ? 'Unknown' : 'Safe', figures };
};

export interface CheckResult {
  level: TokenRiskLevel;
  /** A text id, or a number in percent. */
  value: { text: PlainMessageId } | { percent: string };
}

const unknown: CheckResult = { level: 'Unknown', value: { text: 'onchain_risk_unknown' } };
/** Rates a property that a token has or lacks. A token for which it is `riskyValue` gets the given level, others are safe. */
const rateFlag = (
  flagValue: boolean | undefined,
  { riskyValue, level }: { riskyValue: boolean; level: TokenRiskLevel },
): CheckResult => {
  if (flagValue === undefined) return unknown;
  return {
    level: flagValue === riskyValue ? level : 'Safe',
    value: { text: flagValue ? 'onchain_risk_yes' : 'word_no' },
  };
};
/** Percentages above `warning` and `danger` have these levels. */
const ratePercent = (
  percent: string,
  { warning, danger }: { warning: number; danger: number },
): CheckResult => {
  if (!isKnownNumber(percent)) return unknown;
  const levelOf = (value: number): TokenRiskLevel => {
    if (value > danger) return 'Danger';
    return value > warning ? 'Warning' : 'Safe';
  };
  return { level: levelOf(Number(percent)), value: { percent } };
};

// Taxes in percent
export const notableTax = 5;
export const highTax = 20;

/** Security checks of a token, most important first. */
export const tokenChecks = {
  /** A honeypot can be bought, but not sold again. */
  honeypot: (security) => rateFlag(security.is_honeypot, { riskyValue: true, level: 'Danger' }),
  liquidity: (security) =>
    rateFlag(security.is_liquidity_sufficient, { riskyValue: false, level: 'Warning' }),
  buy_tax: (security) => ratePercent(security.buy_tax_percent, { warning: notableTax, danger: highTax }),
  sell_tax: (security) => ratePercent(security.sell_tax_percent, { warning: notableTax, danger: highTax }),
  open_source: (security) => rateFlag(security.is_open_source, { riskyValue: false, level: 'Warning' }),
  /** The contract's owner has given up control. Upgradable contracts can still change. */
  renounced: (security) => rateFlag(security.is_renounced, { riskyValue: false, level: 'Warning' }),
  mintable: (security) => rateFlag(security.is_mintable, { riskyValue: true, level: 'Warning' }),
  blacklist: (security) => rateFlag(security.is_blacklisting, { riskyValue: true, level: 'Warning' }),
  /** Share of the ten largest holders, in percent of the supply. */
  top_10: (security) => ratePercent(security.top_10_percent, { warning: 30, danger: 60 }),
} as const satisfies Record<string, (security: TokenSecurity) => CheckResult>;
export type TokenCheck = keyof typeof tokenChecks;

const levelsOf = (security: TokenSecurity): TokenRiskLevel[] => [
  ...Object.values(tokenChecks).map((check) => check(security).level),
  rateCreator(security).level,
];

/**
 * Number of checks that found a risk, with the level "Warning" or "Danger". If the server warns of the token, the result is at
 * least 1, as its warning can have other reasons than these checks.
 */
export const countFindings = (security: TokenSecurity, hasServerWarning = false): number => {
  const findings = levelsOf(security).filter((level) => level === 'Warning' || level === 'Danger').length;
  return findings === 0 && hasServerWarning ? 1 : findings;
};

/**
 * Whether the result of any check is unknown, or `hasServerWarning` is `undefined`, as it isn't known whether the server warns of the
 * token. In both cases, a token without findings isn't necessarily safe.
 */
export const isPartlyUnknown = (security: TokenSecurity, hasServerWarning: boolean | undefined): boolean =>
  hasServerWarning === undefined || levelsOf(security).includes('Unknown');

/**
 * Result of all checks of a token. `isUnclear`: no risk was found, but the token isn't necessarily safe. This also applies while
 * `security` is loading.
 */
export const summarizeChecks = (
  security: TokenSecurity | undefined,
  hasServerWarning: boolean | undefined,
): { findings: number; isUnclear: boolean } => {
  if (!security) return { findings: 0, isUnclear: true };
  const findings = countFindings(security, hasServerWarning);
  return { findings, isUnclear: findings === 0 && isPartlyUnknown(security, hasServerWarning) };
};
