import { expect, test } from 'vitest';
import type { Translate } from '@/base/texts/translate';
import {
  calcTravelRuleCoinWithdrawThreshold,
  parseTravelRuleError,
  type TravelRuleThreshold,
} from './travelRule';

const threshold = { exceed_threshold_krw: 950, exceed_threshold_usd: 700, trade_price: 350, amount: 1 };

test.each<[TravelRuleThreshold | undefined, string]>([
  // 700 dollars, at 350 dollars per BTC.
  [threshold, '2 BTC'],
  // The trade price is that of `amount`, so this is the same price per BTC.
  [{ ...threshold, trade_price: 0.35, amount: 0.001 }, '2 BTC'],
  [{ ...threshold, trade_price: Number.NaN }, '--'],
  [{ ...threshold, amount: 0 }, '--'],
  [undefined, '--'],
])('converts the threshold %j into %s', (input, text) => {
  expect(calcTravelRuleCoinWithdrawThreshold((value, { coin }) => `${value} ${coin}`, 'BTC', input)).toBe(
    text,
  );
});

// The expected texts are title and detail.
test.each([
  [undefined, ['', '']],
  [{ message: 'no code' }, ['', '']],
  [{ code: 52000 }, ['travel_rule_exchange_not_support', '']],
  [{ code: '52001' }, ['travel_rule_name_validate_error', 'travel_rule_name_validate_error_detail']],
  [{ code: 40000 }, ['travel_rule_general_error 40000', 'travel_rule_contact_service']],
])('explains the error %j', (error, words) => {
  const st = ((id: string, values?: { error?: string }) =>
    values?.error ? `${id} ${values.error}` : id) as Translate;
  expect(parseTravelRuleError(error, st)).toEqual(words);
});
