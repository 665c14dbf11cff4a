/*
 * Covers the outcomes of `toSuccessFlag`: a reply gives true, a certain rejection gives false, and
 * an error marked `isUnknown` is passed on as the same object.
 */
import { lastValueFrom, of, throwError } from 'rxjs';
import { expect, test } from 'vitest';
import { toSuccessFlag } from './requests';

test('returns whether a change succeeded, but fails if its response was lost', async () => {
  const lost = { code: -1, isUnknown: true };
  expect(await lastValueFrom(of({}).pipe(toSuccessFlag))).toBe(true);
  expect(await lastValueFrom(throwError(() => ({ code: 403 })).pipe(toSuccessFlag))).toBe(false);
  await expect(lastValueFrom(throwError(() => lost).pipe(toSuccessFlag))).rejects.toBe(lost);
});
