/*
 * Checks that the Chinese text opens with the right word, taking the sign from the percentage or,
 * where none is given, from the dollar amount.
 */
import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { dispatch } from '@/base/store/store';
import { createAppLangInfo } from '@/base/texts/createAppLangInfo';
import { LANGUAGE_LOADED } from '@/base/texts/localeData';
import { useProfitText } from './useProfitText';

test('names a loss correctly, also without a percentage', async () => {
  // Only Chinese texts contain the words for "loss" and "profit", which have two characters.
  dispatch(LANGUAGE_LOADED, await createAppLangInfo('zh-CN'));
  const { result } = renderHook(useProfitText);
  // Keeps the opening word of two characters and drops the formatted figures after it.
  const wordsOf = (usd: string, percent?: string) => result.current(usd, percent).slice(0, 2);
  expect([wordsOf('-12', '-0.1'), wordsOf('-12'), wordsOf('12'), wordsOf('12', '0.1')]).toEqual([
    '亏损',
    '亏损',
    '盈利',
    '盈利',
  ]);
});
