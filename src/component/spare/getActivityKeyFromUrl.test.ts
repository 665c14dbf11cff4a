/*
 * Checks that the key is the text after `/activities/config/` up to the query, and that addresses
 * without one give undefined.
 */
import { expect, test } from 'vitest';
import { getActivityKeyFromUrl } from './getActivityKeyFromUrl';

test.each([
  ['https://velkor.test/en/activities/config/spring_2026?from=app', 'spring_2026'],
  ['https://velkor.test/activities/config/', undefined],
  ['https://velkor.test/activities', undefined],
])('%s belongs to the activity %s', (address, key) => expect(getActivityKeyFromUrl(address)).toBe(key));
