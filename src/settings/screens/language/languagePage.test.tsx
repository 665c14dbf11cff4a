import { screen } from '@testing-library/react';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { runEffect } from '@/base/store/store';
import { AppLang, changeNewLang } from '@/base/texts/AppLang';
import { localeData } from '@/base/texts/localeData';
import { restart } from '@/platform/build/restart';
import LanguagePage from './LanguagePage';

// A phone whose lines run from left to right until the next start.
vi.mock('@/platform/device/nativeLocale', async (original) => ({
  ...(await original<object>()),
  isTurnedByRestart: (locale: string) => locale === 'ar',
}));
const line = vi.hoisted(() => ({ wait: Promise.resolve() }));
vi.mock('@/base/texts/createAppLangInfo', async (original) => {
  const { createAppLangInfo } = await original<{ createAppLangInfo: (locale: string) => unknown }>();
  return { createAppLangInfo: (locale: string) => line.wait.then(() => createAppLangInfo(locale)) };
});
vi.mock('@/platform/build/restart', () => ({ restart: vi.fn() }));

beforeAll(() => {
  const effect = runEffect(AppLang.epic);
  return () => effect.unsubscribe();
});
afterEach(async () => {
  changeNewLang('en');
  await vi.waitUntil(() => localeData.read().locale === 'en');
});

test('after the choice of a language that is read from the other side, the app offers to start again', async () => {
  const user = await openPageForTests({ Home: () => 'Home', LanguagePage }, 'LanguagePage');
  await user.click(screen.getByRole('radio', { name: 'Deutsch' }));
  await screen.findByRole('heading', { name: 'Sprache' });
  expect(screen.queryByRole('dialog')).toBeNull();
  await user.click(screen.getByRole('radio', { name: 'العربية' }));
  await user.click(await screen.findByRole('button', { name: 'إعادة التشغيل' }));
  expect(restart).toHaveBeenCalledTimes(1);
});

test('a language whose texts take long is seen to be on its way, and told when they do not come', async () => {
  const user = await openPageForTests({ Home: () => 'Home', LanguagePage }, 'LanguagePage');
  let fail: (why: Error) => void = () => {};
  line.wait = new Promise((_, reject) => {
    fail = reject;
  });
  await user.click(screen.getByRole('radio', { name: 'Français' }));
  expect(screen.getByRole('radio', { name: 'Français', busy: true, checked: false })).toBeTruthy();
  expect(screen.getByRole('radio', { checked: true }).textContent).toBe('English');
  line.wait = Promise.resolve();
  fail(new Error('No line'));
  await screen.findByText(/could not be loaded/);
  expect(screen.queryByRole('radio', { busy: true })).toBeNull();
});
