/*
 * Checks the way from typed text to a step's answer with tables of cases. Text is first reduced to
 * a code, then the codes of a page are combined into an answer or the first invalid field is
 * named, and finally an answer is checked for the ids of its sent codes. The tests share only
 * constants, so they can run in any order.
 */
import { expect, test, vi } from 'vitest';
import { extractCode } from '@/account/screens/verify/fields/CodeInput';
import { VerifyCodeCheck } from '@/account/screens/verify/fields/VerifyCodeCheck';
import type { Translate } from '@/base/texts/translate';
import { createCodeAnswer } from './codeAnswer';

// Codes stay strings, so the leading zero of "012345" survives. The "10" in the same message must
// not be appended to the code.
test.each([
  ['123456', '', '123456'],
  ['123 456', '', '123456'],
  ['Your code is 012-345. It holds 10 minutes.', '', '012345'],
  ['١٢٣٤٥٦', '', '123456'],
  ['12a', '1', '12'],
  // Digits typed after a complete code are ignored. A pasted number that is too long stays visible as a mistake.
  ['1234567', '123456', '123456'],
  ['1234567', '', '1234567'],
])('reads "%s", entered after "%s", as the code "%s"', (text, previousCode, code) => {
  expect(extractCode(text, previousCode)).toBe(code);
});

/** The server returns an id for each code that it sends, and expects it in the answer. */
const codeIds = { sms_code_id: 's', voice_code_id: 'v', email_code_id: 'e' };
/**
 * Each case replaces whole properties of this entry, as the spread is shallow. `as const` keeps
 * `phoneField` from widening to `string`, which `createCodeAnswer` doesn't accept.
 */
const defaultEntry = { required: {}, codes: {}, codeIds: {}, phoneField: 'sms_code' as const };

test.each<[string, Partial<Parameters<typeof createCodeAnswer>[0]>, object]>([
  [
    'sends a voice code under its own name',
    {
      required: { sms_code: true, email_code: true },
      codes: { sms_code: '111111', email_code: '222222' },
      codeIds,
      phoneField: 'voice_code',
    },
    { answer: { ...codeIds, voice_code: '111111', email_code: '222222' } },
  ],
  [
    'returns the first field with an invalid code',
    { required: { sms_code: true, verify_otp: true }, codes: { sms_code: '11111', verify_otp: '1' } },
    { wrong: 'sms_code' },
  ],
  // In these steps, the user selects the type of code.
  [
    'sends one code if the user can choose its type',
    { selectedType: 'verify_otp', codes: { selectedCode: '333333' } },
    { answer: { verify_otp: '333333' } },
  ],
  [
    'sends the email code, too, if the step accepts both codes',
    {
      selectedType: 'sms_code',
      acceptsBothCodes: true,
      codes: { selectedCode: '111111', additionalEmailCode: '222222' },
    },
    { answer: { sms_code: '111111', email_code: '222222' } },
  ],
  [
    'omits a second code that is incomplete',
    {
      selectedType: 'sms_code',
      acceptsBothCodes: true,
      codes: { selectedCode: '111111', additionalEmailCode: '22' },
    },
    { answer: { sms_code: '111111' } },
  ],
  [
    'sends only the code of the authenticator, and not an email code entered before',
    {
      selectedType: 'verify_otp',
      acceptsBothCodes: true,
      codes: { selectedCode: '333333', additionalEmailCode: '222222' },
    },
    { answer: { verify_otp: '333333' } },
  ],
])('%s', (_name, entry, expected) => {
  // Compares the whole result, so a code that should have been left out fails the test, too. With
  // "11111" and "1", both fields are invalid, and `sms_code` is reported because the phone code is
  // checked before the authenticator's.
  expect(createCodeAnswer({ ...defaultEntry, ...entry })).toEqual(expected);
});

// `verify_otp` needs no id, since no code is sent for it.
test.each([
  [{ email_code: '1', sms_code: '2', sms_code_id: 's' }, ['email_code', 'account_resent_email_code']],
  // Codes from a call are entered in the field for text messages.
  [{ voice_code: '1', sms_code_id: 's' }, ['sms_code', 'account_resent_sms_code']],
  [{ sms_code: '1', sms_code_id: 's', verify_otp: '2' }, undefined],
])('for %j, reports the missing id of a sent code: %s', (answer, expectedError) => {
  const showError = vi.fn();
  // Returns the text's key, so the expected errors don't depend on a language.
  const st = ((id: string) => id) as Translate;
  expect(VerifyCodeCheck.codeIdExistCheck(answer, st, showError)).toBe(expectedError === undefined);
  // Also fails if an error is shown twice, or shown for a complete answer.
  expect(showError.mock.calls).toEqual(expectedError ? [expectedError] : []);
});
