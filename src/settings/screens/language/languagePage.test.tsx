/*
 * Tests the language page with the real effect that loads texts, while the restart, the need for
 * one and the speed of loading are replaced. `connection.wait` is shared by the mock and the
 * tests: a test swaps the promise to hold back or fail a load. The language is global state, so it
 * is set back after each test.
 */
import { screen } from '@testing-library/react';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { runEffect } from '@/base/store/store';
import { AppLang, changeNewLang } from '@/base/texts/AppLang';
import { localeData } from '@/base/texts/localeData';
import { restart } from '@/platform/build/restart';
import LanguagePage from './LanguagePage';

// A phone that changes the text direction only after a restart.
vi.mock('@/platform/device/nativeLocale', async (original) => ({
  ...(await original<object>()),
  needsRestartFor: (locale: string) => locale === 'ar',
}));
/** Texts of a new language load once `wait` has resolved, and fail if it rejects. */
const connection = vi.hoisted(() => ({ wait: Promise.resolve() }));
vi.mock('@/base/texts/createAppLangInfo', async (original) => {
  const { createAppLangInfo } = await original<{ createAppLangInfo: (locale: string) => unknown }>();
  // `connection.wait` is read at each call, not when the mock is set up, so a promise swapped in
  // later applies to the next language loaded.
  return { createAppLangInfo: (locale: string) => connection.wait.then(() => createAppLangInfo(locale)) };
});
vi.mock('@/platform/build/restart', () => ({ restart: vi.fn() }));

beforeAll(() => {
  // Loads the texts of a chosen language, as in the running app.
  const effect = runEffect(AppLang.epic);
  // Vitest runs a function returned from `beforeAll` as cleanup after the tests.
  return () => effect.unsubscribe();
});
// Loading is asynchronous, so this waits until English is really back. Otherwise the next test
// could open the page in Arabic and miss its English texts.
afterEach(async () => {
  changeNewLang('en');
  await vi.waitUntil(() => localeData.read().locale === 'en');
});

test('offers a restart after a change to a language with the other text direction', async () => {
  const user = await openPageForTests({ Home: () => 'Home', LanguagePage }, 'LanguagePage');
  await user.click(screen.getByRole('radio', { name: 'Deutsch' }));
  await screen.findByRole('heading', { name: 'Sprache' });
  // German has the same text direction as English, so no dialog may appear. The button after the
  // next click has an Arabic name because the dialog is created once the new texts are loaded.
  expect(screen.queryByRole('dialog')).toBeNull();
  await user.click(screen.getByRole('radio', { name: 'العربية' }));
  await user.click(await screen.findByRole('button', { name: 'إعادة التشغيل' }));
  expect(restart).toHaveBeenCalledTimes(1);
});

test('marks a language as busy while its texts load, and shows an error if they fail', async () => {
  const user = await openPageForTests({ Home: () => 'Home', LanguagePage }, 'LanguagePage');
  let fail: (reason: Error) => void = () => {};
  // The executor runs immediately, so `fail` already rejects this promise when the language is
  // clicked.
  connection.wait = new Promise((_, reject) => {
    fail = reject;
  });
  await user.click(screen.getByRole('radio', { name: 'Français' }));
  expect(screen.getByRole('radio', { name: 'Français', busy: true, checked: false })).toBeTruthy();
  expect(screen.getByRole('radio', { checked: true }).textContent).toBe('English');
  // Only this language fails: the next one loads immediately.
  connection.wait = Promise.resolve();
  // Français already waits for the old promise, so the replacement above doesn't save it from
  // failing.
  fail(new Error('No line'));
  await screen.findByText(/could not be loaded/);
  expect(screen.queryByRole('radio', { busy: true })).toBeNull();
});
