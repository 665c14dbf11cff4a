import { beforeAll, expect, test } from 'vitest';
import { loadRejectionTexts, registerRejections } from '@/base/error/rejectionTexts';
import { $st } from '@/base/texts/translate';
import { NothingSentError } from '@/change/NothingSentError';
import { rejections } from '@/change/rejections/rejections';
import { FormatterCommentError } from './errorTexts';

beforeAll(() => {
  // This table has the text for code 40300921.
  registerRejections(async () => ({ rejections }));
  return loadRejectionTexts();
});

test.each([
  // Only users with a balance can comment. Codes can arrive as numbers or strings.
  [{ code: 40300921, message: 'x' }, $st('feed_detail_comment_error_no_money_v2')],
  [{ code: '40300921' }, $st('feed_detail_comment_error_no_money_v2')],
  [{ code: 'ECONNABORTED', message: 'timeout' }, $st('request_time_out')],
  ['a bare text', 'a bare text'],
  [new NothingSentError('Look again'), 'Look again'],
  [{ code: 0, message: 'Why not' }, $st('community_error_unknown', { text: 'Why not' })],
  // Every object has this property, but it is not a known code.
  [{ code: 'toString', message: 'Why not' }, $st('community_error_unknown', { text: 'Why not' })],
])('explains the error %j', (error, text) => {
  expect(FormatterCommentError(error, $st)).toBe(text);
});

test('returns a text even without an error', () => {
  expect(FormatterCommentError(undefined, $st)).not.toBe('');
});
