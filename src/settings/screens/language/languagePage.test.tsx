import { screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { runEffect } from '@/base/store/store';
import { AppLang, changeNewLang } from '@/base/texts/AppLang';
import { restart } from '@/platform/restart';
import LanguagePage from './LanguagePage';

// A phone whose lines run from left to right until the next start.
vi.mock('@/platform/nativeLocale', async (original) => ({
  ...(await original<object>()),
  isTurnedByRestart: (locale: string) => locale === 'ar',
}));
vi.mock('@/platform/restart', () => ({ restart: vi.fn() }));

const effect = runEffect(AppLang.epic);
afterEach(() => {
  changeNewLang('en');
  effect.unsubscribe();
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
