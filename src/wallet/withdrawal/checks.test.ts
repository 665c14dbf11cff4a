/*
 * Tests the checks behind withdrawals: amounts, number formats, address rules, colons in
 * addresses, and the split of a balance. The translator is replaced by a function that joins the
 * text id and its values, so each expectation names the exact error with its numbers. The number
 * format comes from the locale in the shared store: the tests rely on English, and the one that
 * switches to German has to switch back.
 */
import { expect, test } from 'vitest';
import { dispatch } from '@/base/store/store';
import { LANGUAGE_LOADED } from '@/base/texts/localeData';
import type { Translate } from '@/base/texts/translate';
import { resolveDWCoins } from '@/wallet/coins/chainCoin';
import { allowsColon, getDataFromWithdrawalAddressValidationRulesConfig } from './address';
import { checkQuantityValid, localizedFieldText, parseTypedAmount } from './amount';
import { splitAvailable } from './withdrawable';

/** Returns the text id with its values. */
const st = ((id: string, values = {}) => [id, ...Object.values(values)].join(' ')) as Translate;

/**
 * A coin whose fee of 0.1 is below its minimum of 0.5, so the minimum applies. `fields` override
 * these values, and an explicit `undefined` removes one, such as the limits.
 */
const coinWith = (fields: object = {}) =>
  resolveDWCoins({
    name: 'USDT',
    code: 'USDT_TRC20',
    protocol: 'TRC20',
    fee: '0.1',
    precision: 2,
    limits: { withdraw: { min: 0.5 } },
    ...fields,
  });

const invalid = 'input_number_like 1234.5';
const belowMinimum = 'withdraw.limit.min 0.5 USDT';

// Some rows break several rules and so fix the order of the checks: 11.234 has too many decimals,
// but the balance of 10 is reported first. The balance 10.126 is shown as 10.12, as it is rounded
// down to 2 decimals. With a fee of 1, the minimum of 0.5 is dropped, so 0.4 and even 1 fail
// because of the fee.
test.each<[text: string, problem: string | undefined, available?: string, coin?: object]>([
  ['', undefined],
  ['0.5', undefined],
  ['10', undefined],
  ['1.230', undefined],
  ['007', undefined],
  ...['1e3', '-1', '1,5', '1,2,3'].map((text): [string, string] => [text, invalid]),
  ['0', belowMinimum],
  ['0.49', belowMinimum],
  ['0', invalid, '10', { limits: undefined }],
  ['1', undefined, '10', { limits: undefined, fee: undefined }],
  ['11', 'withdraw.limit.balance 10 USDT'],
  ['11.234', 'withdraw.limit.balance 10 USDT'],
  ['11', 'withdraw.limit.balance 10.12 USDT', '10.126'],
  ['1', 'withdraw.limit.nobalance', '0'],
  ['1.234', 'withdraw.limit.precision 2'],
  ['1', 'withdraw_amount_fee 1 USDT', '10', { fee: '1' }],
  // The minimum of 0.5 isn't enough.
  ['0.4', 'withdraw_amount_fee 1 USDT', '10', { fee: '1' }],
])('for the amount "%s", returns the error %s', (text, problem, available = '10', coin = {}) => {
  expect(checkQuantityValid({ text, coin: coinWith(coin), available }, st)).toBe(problem);
});

// The unknown balance needs its own test: in the table above, a missing value is replaced by the
// default of 10.
test('accepts any amount while the balance is unknown, and charges no fee for internal transfers', () => {
  expect(checkQuantityValid({ text: '99', coin: coinWith() }, st)).toBeUndefined();
  const coin = coinWith({ fee: '1' });
  // The same amount with the same fee is rejected in the table above, as it isn't higher than the
  // fee. Here, `isInternal` makes the difference.
  expect(checkQuantityValid({ text: '1', coin, available: '1', isInternal: true }, st)).toBeUndefined();
});

const setLanguage = (locale: string) => dispatch(LANGUAGE_LOADED, { locale, message: {} });

test("reads amounts in the user's number format, and rejects ambiguous ones", () => {
  const read = (...texts: string[]) => texts.map(parseTypedAmount);
  expect(read('007', '0.00000010', ' 0.1 ', '10,000', '1,234.5', '12.')).toEqual([
    '7',
    '0.0000001',
    '0.1',
    '10000',
    '1234.5',
    '12',
  ]);
  // In English, the comma in "1,5" separates no group of three digits. "12a3" would be read as
  // 123, but is rejected because a character was lost.
  expect(read('', '1,5', '12a3', '1.2.3')).toEqual([undefined, undefined, undefined, undefined]);
  setLanguage('de');
  // Number fields show the last amount, 1.234, as "1,234" in German.
  expect(read('1,5', '1.234,5', localizedFieldText('1.234'))).toEqual(['1.5', '1234.5', '1.234']);
  // The store outlives this test, so the locale is restored for the following ones.
  setLanguage('en');
});

const rules = (...patterns: (string | undefined)[]) => ({ rules: patterns.map((rule) => ({ rule })) });
/** The keys consist of the coin, "---" and the chain. A missing part stands for all. */
const config = {
  'BTC---': rules('/^bc1/i'),
  // Missing and invalid patterns are ignored.
  '---TRC20': rules(undefined, '/[/', '^T'),
  '---': rules('^0x'),
};

// Entries aren't combined. BC1abc passes for BTC although it breaks the general rule ^0x, and
// 0xabc fails on TRC20 although it meets that rule. ERC20 has no entry, so only there the general
// one applies.
test.each([
  ['BTC', 'ANY', 'BC1abc', undefined],
  ['BTC', 'ANY', '0xabc', '/^bc1/i'],
  ['USDT', 'TRC20', 'Tabc', undefined],
  ['USDT', 'TRC20', '0xabc', '^T'],
  ['ETH', 'ERC20', 'Tabc', '^0x'],
])('for %s on %s, the address %s breaks the rule %s', (coin, chain, address, broken) => {
  // `{}`: without default rules, which the next test covers.
  const rule = getDataFromWithdrawalAddressValidationRulesConfig({}, config, coin, chain, address);
  // An address that breaks no rule gives null, which `?.` turns into the `undefined` of the table.
  expect(rule?.rule).toBe(broken);
});

test('uses the default rules for coins without their own', () => {
  // The config is empty, so none of the four possible keys is found and the rules under "---" in
  // the defaults are used.
  const check = (address: string) =>
    getDataFromWithdrawalAddressValidationRulesConfig({ '---': rules('^x') }, {}, 'A', 'B', address);
  expect([check('x'), check('y')?.rule]).toEqual([null, '^x']);
});

// For other coins, text before a colon is a prefix such as "bitcoin:", and is removed.
test.each([
  ['kas_kas', 'X', true],
  ['USDT_TON', 'ton', true],
  ['USDT_TRC20', 'TRC20', false],
])('keeps the colon in addresses of %s on %s: %s', (currency, protocol, isAllowed) => {
  // Either match is enough, regardless of case: "kas_kas" is allowed by its coin although chain X
  // isn't listed, and "ton" by its chain although USDT_TON isn't a listed coin.
  expect(allowsColon({ currency, protocol })).toBe(isAllowed);
});

// `tPlusNLimit` is the part that is held back for some days after its deposit, or 0 if no withdrawable part is given.
test.each([
  ['10', undefined, { available: '10', tPlusNLimit: '0' }],
  ['0.3', '0.1', { available: '0.1', tPlusNLimit: '0.2' }],
  ['10', 10, { available: '10', tPlusNLimit: '0' }],
  ['10', 0, { available: '0', tPlusNLimit: '10' }],
])(
  'with a balance of %s, of which %s can be withdrawn now, splits the balance',
  (available, free, expected) => expect(splitAvailable(available, free)).toEqual(expected),
);
