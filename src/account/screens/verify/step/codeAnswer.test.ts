import { expect, test, vi } from 'vitest';
import { readCode } from '@/account/screens/verify/fields/CodeInput';
import { VerifyCodeCheck } from '@/account/screens/verify/fields/VerifyCodeCheck';
import type { Translate } from '@/base/texts/translate';
import { createCodeAnswer } from './codeAnswer';

test.each([
  ['123456', '', '123456'],
  ['123 456', '', '123456'],
  ['Your code is 012-345. It holds 10 minutes.', '', '012345'],
  ['١٢٣٤٥٦', '', '123456'],
  ['12a', '1', '12'],
  ['1234567', '123456', '123456'],
  ['1234567', '', '1234567'],
])('"%s" after "%s" is the code "%s"', (text, before, code) => {
  expect(readCode(text, before)).toBe(code);
});

const codeIds = { sms_code_id: 's', voice_code_id: 'v', email_code_id: 'e' };
const base = { required: {}, codes: {}, codeIds: {}, phoneField: 'sms_code' as const };

test.each<[string, Partial<Parameters<typeof createCodeAnswer>[0]>, object]>([
  [
    'a voice code travels as such',
    {
      required: { sms_code: true, email_code: true },
      codes: { sms_code: '111111', email_code: '222222' },
      codeIds,
      phoneField: 'voice_code',
    },
    { answer: { ...codeIds, voice_code: '111111', email_code: '222222' } },
  ],
  [
    'the first wrong code stops the rest',
    { required: { sms_code: true, verify_otp: true }, codes: { sms_code: '11111', verify_otp: '1' } },
    { wrong: 'sms_code' },
  ],
  [
    'one code out of a choice',
    { choice: 'verify_otp', codes: { choice: '333333' } },
    { answer: { verify_otp: '333333' } },
  ],
  [
    'both codes of a choice',
    { choice: 'sms_code', canGiveBoth: true, codes: { choice: '111111', choiceEmail: '222222' } },
    { answer: { sms_code: '111111', email_code: '222222' } },
  ],
  [
    'a choice without the second code',
    { choice: 'sms_code', canGiveBoth: true, codes: { choice: '111111', choiceEmail: '22' } },
    { answer: { sms_code: '111111' } },
  ],
  [
    'the authenticator, by who had typed a code by e-mail before',
    { choice: 'verify_otp', canGiveBoth: true, codes: { choice: '333333', choiceEmail: '222222' } },
    { answer: { verify_otp: '333333' } },
  ],
])('%s', (_name, entry, expected) => {
  expect(createCodeAnswer({ ...base, ...entry })).toEqual(expected);
});

test.each([
  [{ email_code: '1', sms_code: '2', sms_code_id: 's' }, ['email_code', 'account_resent_email_code']],
  [{ voice_code: '1', sms_code_id: 's' }, ['sms_code', 'account_resent_sms_code']],
  [{ sms_code: '1', sms_code_id: 's', verify_otp: '2' }, undefined],
])('%j lacks the id of a message: %s', (answer, told) => {
  const tell = vi.fn();
  const st = ((id: string) => id) as Translate;
  expect(VerifyCodeCheck.codeIdExistCheck(answer, st, tell)).toBe(told === undefined);
  expect(tell.mock.calls).toEqual(told ? [told] : []);
});
