/*
 * Checks the two field patterns of the level 1 form with samples that must pass and samples that
 * must fail.
 */
import { expect, test } from 'vitest';
import { isIdNumber, isName } from './levelOneFields';

test('accepts names and numbers as they are printed in documents', () => {
  for (const name of ["'t Hooft", 'Raj A/L Kumar', 'Tan Ah Kow @ Tan Kow', 'Marcel·lí', '陳'])
    expect(isName(name)).toBe(true);
  // 'Ann٢' fails like 'Ann2', as `\p{Nd}` covers the decimal digits of all scripts.
  for (const name of ['', ' ', '--', 'Ann2', 'Ann٢']) expect(isName(name)).toBe(false);
  for (const id of ['X-12345', 'A123456(7)', '٢٩٠٠١٠١']) expect(isIdNumber(id)).toBe(true);
  // 'A-/1 2' has only three letters or digits (A, 1 and 2), one short of the minimum.
  for (const id of ['', 'A12', 'A-/1 2']) expect(isIdNumber(id)).toBe(false);
});
