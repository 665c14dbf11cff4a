/*
 * Checks how the required balance follows from the country and the rules, including the fallback
 * before the rules have loaded.
 */
import { expect, test } from 'vitest';
import { getBalanceThreshold } from './issuingRules';

/**
 * Without `country`, the rule is common to all countries: `limit(100)` has `all_country` true and
 * an empty list.
 */
const limit = (balance_limit: number, country?: string[]) => ({
  all_country: !country,
  country: country ?? [],
  balance_limit,
});
test.each<[string, string | undefined, ReturnType<typeof limit>[], boolean, number]>([
  ['the highest rule applies', 'DEU', [limit(100), limit(500, ['DEU'])], true, 500],
  ['the common rule applies to other countries', 'FRA', [limit(100), limit(500, ['DEU'])], true, 100],
  ['countries on the white list need no balance', 'IRL', [limit(100)], false, 0],
  ['countries without a rule need no balance', 'FRA', [limit(500, ['DEU'])], false, 0],
  ['only common rules apply without a country', undefined, [limit(500, ['DEU']), limit(50)], true, 50],
])('required balance: %s', (_, country, balance_rules, shouldCheck, threshold) => {
  // Ireland is exempt in each case, so 'IRL' gives 0 although `limit(100)` would match it.
  const rules = { white_country_list: ['IRL'], balance_rules };
  expect(getBalanceThreshold(rules, country)).toEqual({ shouldCheck, threshold });
});

// Even 'IRL' needs 100 here, since the white list that would exempt it is part of the rules.
test('requires the default balance until the rules are known', () => {
  expect(getBalanceThreshold(undefined, 'IRL')).toEqual({ shouldCheck: true, threshold: 100 });
});
