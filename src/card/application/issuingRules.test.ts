/*
 * Checks which balance an applicant must hold, by country. Each case passes its balance rules
 * together with the same white list to `getBalanceThreshold` and compares the whole result.
 */
import { expect, test } from 'vitest';
import { getBalanceThreshold } from './issuingRules';

/**
 * Without a list of countries, the rule applies to everybody.
 */
const limit = (balance_limit: number, country?: string[]) => ({
  all_country: !country,
  country: country ?? [],
  balance_limit,
});
test.each<[string, string | undefined, ReturnType<typeof limit>[], boolean, number]>([
  ['the highest rule counts', 'DEU', [limit(100), limit(500, ['DEU'])], true, 500],
  ['others keep the common one', 'FRA', [limit(100), limit(500, ['DEU'])], true, 100],
  ['the white list is never checked', 'IRL', [limit(100)], false, 0],
  ['no rule for the country', 'FRA', [limit(500, ['DEU'])], false, 0],
  ['without a country only common rules count', undefined, [limit(500, ['DEU']), limit(50)], true, 50],
])('what an applicant must hold: %s', (_, country, balance_rules, shouldCheck, threshold) => {
  const rules = { white_country_list: ['IRL'], balance_rules };
  expect(getBalanceThreshold(rules, country)).toEqual({ shouldCheck, threshold });
});

// Even IRL, exempt in the table above, must meet the default of 100 until the white list is there.
test('as long as the rules are unknown, something must be held', () => {
  expect(getBalanceThreshold(undefined, 'IRL')).toEqual({ shouldCheck: true, threshold: 100 });
});
