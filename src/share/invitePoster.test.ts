/*
 * Checks the link, the main figure and the text of the invitation poster, with a real address as
 * host and loaded texts.
 */
import { beforeAll, expect, test } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { loadTexts } from '../../scripts/vitest/loadTexts';
import { invitePoster } from './invitePoster';
import { inviteLink } from './links';

setDependenciesForTests('http://localhost');
beforeAll(loadTexts);

test('links to the sign-up with the encoded invitation code', () => {
  // Unencoded, the `&` would end the parameter, and `r` would read "V1".
  const { link, main, text } = invitePoster('V1&r=X');
  expect(new URL(link).searchParams.get('r')).toBe('V1&r=X');
  expect(link).toMatch(/\/signUp\?/);
  expect(main?.value).toBe('V1&r=X');
  expect(text).toContain(link);
  // Without a code, it is the link to the website.
  expect(inviteLink()).not.toContain('signUp');
});

test('shows the fee rebate of invited friends only if there is one', () => {
  expect(invitePoster('A', 0.125).main).toMatchObject({ value: '12.5%', tone: 'rise' });
  // A rebate of 0 gives no figure of "0%": the code takes its place.
  expect(invitePoster('A', 0).main.value).toBe('A');
});
