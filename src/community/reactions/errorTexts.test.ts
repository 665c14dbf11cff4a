import { beforeAll, expect, test } from 'vitest';
import { lendRefusals, loadRefusalTexts } from '@/base/error/refusalWords';
import { $st } from '@/base/texts/translate';
import { refusals } from '@/change/refusals/refusals';
import { FormatterCommentError } from './errorTexts';

beforeAll(() => {
  lendRefusals(async () => ({ refusals }));
  return loadRefusalTexts();
});

test.each([
  [{ code: 40300921, message: 'x' }, $st('feed_detail_comment_error_no_money_v2')],
  [{ code: '40300921' }, $st('feed_detail_comment_error_no_money_v2')],
  [{ code: 'ECONNABORTED', message: 'timeout' }, $st('request_time_out')],
  ['a bare text', 'a bare text'],
  [{ code: 0, message: 'Why not' }, $st('community_error_unknown', { text: 'Why not' })],
  [{ code: 'toString', message: 'Why not' }, $st('community_error_unknown', { text: 'Why not' })],
])('the reason %j is told in words', (error, text) => {
  expect(FormatterCommentError(error, $st)).toBe(text);
});

test('nothing at all still gives a text', () => {
  expect(FormatterCommentError(undefined, $st)).not.toBe('');
});
