/*
 * Checks how a transaction's `verify_items` become ordered steps, and which verifier a step gets.
 * The first table sends raw responses through `readTransaction` and then `stepsOf`, so it covers
 * parsing and ordering together. The last one calls `verifierOf` directly with lower-case names.
 */
import { expect, test } from 'vitest';
import { stepsOf, verifierOf } from './verifySteps';
import { readTransaction } from './VerifyTransaction';

/**
 * `step` is unknown so that the table can also hold null, strings and fractions.
 */
const entry = (step: unknown, ...methods: string[]) => ({
  step,
  items: methods.map((verify_type) => ({ verify_type })),
});

test.each([
  ['no steps', undefined, []],
  ['steps in any order', [entry(2, 'sms'), entry(1, 'captcha')], [['captcha'], ['sms']]],
  ['one step in two entries', [entry(0, 'SMS'), entry(0, 'Email')], [['sms', 'email']]],
  ['entries with invalid steps', [entry(-1, 'sms'), entry(1.5, 'sms'), null], []],
  [
    'steps as strings, and a missing step as the last one',
    [entry(null, 'sms'), entry('1', 'email')],
    [['email'], ['sms']],
  ],
])('reads %s', (_name, verify_items, expected) => {
  expect(stepsOf(readTransaction({ txn_id: 't', verify_items }))).toEqual(expected);
});

test('rejects a response without a transaction id', () => {
  // `objectContaining` compares the whole message, while a plain string would also accept a longer
  // message that contains it.
  expect(() => readTransaction({ verify_items: [] })).toThrow(
    expect.objectContaining({ message: 'The verification has no transaction id' }),
  );
});

// In the order of priority: captcha, link, codes, face recognition, device keys.
test.each([
  [['sms', 'captcha', 'kyc_face'], 'verifyCaptcha', 'verifyFace'],
  [['sms', 'hyperlink'], 'verifyHyperlink', 'verifyHyperlink'],
  [['kyc_face', 'google', 'passkey'], 'verifySecurityAccount', 'verifyFace'],
  [['faceid', 'kyc_face'], 'verifyFace', 'verifyFace'],
  [['passcode'], 'verifyPasskeyOrBiometrics', 'verifyPasskeyOrBiometrics'],
  [['telepathy'], undefined, undefined],
])(
  'of the methods %j, selects %s, or %s if face recognition is preferred',
  (methods, defaultVerifier, faceCheckVerifier) => {
    expect(verifierOf(methods)).toBe(defaultVerifier);
    // The flag only matters if `kyc_face` is among the methods: with "google" beside it, codes win
    // by default, but the face check wins here.
    expect(verifierOf(methods, true)).toBe(faceCheckVerifier);
  },
);
