/*
 * Checks how single security results combine into a creator rating, a number of findings and the
 * statement that something is unknown. Unknown results don't count as findings, but they keep a
 * token from being considered fully checked.
 */
import { expect, test } from 'vitest';
import { toTokenSecurity } from '@/onchain/records/tokenDetail';
import { countFindings, getMultipleValue, isPartlyUnknown } from './tokenRisks';

/**
 * Has no creator history or top holders' share, for example. This doesn't affect `countFindings`,
 * which counts only "Warning" and "Danger".
 */
const harmlessToken = {
  is_honeypot: false,
  is_open_source: true,
  is_liquidity_sufficient: true,
  buy_tax_percent: '0',
  sell_tax_percent: '0',
};

test('warns of a creator with ten or more worthless tokens or contracts, and treats a missing history as unknown', () => {
  const safe = (value: string) => ({ riskLevel: 'Safe', value });
  const warning = (value: string) => ({ riskLevel: 'Warning', value });
  expect(getMultipleValue(undefined)).toBe('Unknown');
  expect(getMultipleValue([{ key: 'rugged', value: undefined }])).toBe('Unknown');
  // Units: L for launched tokens, R for tokens that became worthless, D for deployed contracts.
  expect(getMultipleValue([{ key: 'rugged', value: 12 }])).toEqual({
    launched: safe('--L'),
    rugged: warning('12R'),
    deploys: safe('--D'),
  });
  // The limit of 10 is inclusive, and numbers sent as text are compared by value: "9" is below it,
  // "10" reaches it.
  const historyWithDeploys = (value: unknown) => getMultipleValue([{ key: 'deploys', value }]);
  expect(historyWithDeploys('9')).toMatchObject({ deploys: safe('9D') });
  expect(historyWithDeploys('10')).toMatchObject({ deploys: warning('10D') });
  // The creator adds one finding as a whole. The warning for 12 outranks the two missing numbers,
  // which alone would make the rating "Unknown".
  expect(
    countFindings(toTokenSecurity({ ...harmlessToken, creator_history: [{ key: 'rugged', value: 12 }] })),
  ).toBe(1);
});

test('a warning of the server counts as a finding if the checks have none', () => {
  const harmless = toTokenSecurity(harmlessToken);
  expect([countFindings(harmless), countFindings(harmless, true)]).toEqual([0, 1]);
  // The server's warning only raises a count of zero, so the honeypot finding stays at 1 instead
  // of becoming 2.
  expect(countFindings(toTokenSecurity({ ...harmlessToken, is_honeypot: true }), true)).toBe(1);
});

const history = ['launched', 'rugged', 'deploys'].map((key) => ({ key, value: 1 }));
/**
 * Adds the values that `harmlessToken` lacks, so that only the creator's history can make a check
 * unknown.
 */
const completeSecurity = {
  ...harmlessToken,
  is_renounced: true,
  is_mintable: false,
  is_blacklisting: false,
  top_10_percent: '9',
};
test.each([
  ['is complete', history, false],
  ['is incomplete', history.slice(1), true],
  ['is missing', undefined, true],
])("checks are missing for a token whose creator's history %s: %s", (_, creator_history, expected) =>
  expect(isPartlyUnknown(toTokenSecurity({ ...completeSecurity, creator_history }), false)).toBe(expected),
);

// Every check has a known result here, so `undefined` for the server's warning alone causes
// `true`.
test('a token without findings is unclear while it is unknown whether the server warns of it', () =>
  expect(isPartlyUnknown(toTokenSecurity({ ...completeSecurity, creator_history: history }), undefined)).toBe(
    true,
  ));
