/*
 * Checks the three outcomes of `worked`: an emission gives true, a plain refusal gives false, and
 * an error marked `isUnknown` comes through as the same object.
 */
import { lastValueFrom, of, throwError } from 'rxjs';
import { expect, test } from 'vitest';
import { worked } from './ask';

test('returns whether a change succeeded, but fails if its response was lost', async () => {
  const lost = { code: -1, isUnknown: true };
  expect(await lastValueFrom(of({}).pipe(worked))).toBe(true);
  expect(await lastValueFrom(throwError(() => ({ code: 403 })).pipe(worked))).toBe(false);
  await expect(lastValueFrom(throwError(() => lost).pipe(worked))).rejects.toBe(lost);
});
