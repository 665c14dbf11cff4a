/*
 * Opens the time format page in Arabic and compares the text of a clock example with what
 * `leftToRight` makes of it.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { dispatch } from '@/base/store/store';
import { createAppLangInfo } from '@/base/texts/createAppLangInfo';
import { LANGUAGE_LOADED } from '@/base/texts/localeData';
import { leftToRight } from '@/platform/device/isRTL';
import TimeFormatPage from './TimeFormatPage';

test('keeps the order of digits and AM/PM in right-to-left languages', async () => {
  // The Arabic texts must be in the store before the page opens, so that its examples are
  // formatted for this language from the start.
  dispatch(LANGUAGE_LOADED, await createAppLangInfo('ar'));
  await openPageForTests({ Home: () => 'Home', TimeFormatPage }, 'TimeFormatPage');
  // The time in the examples of the page.
  expect(screen.getByText(/09:30:45 PM/).textContent).toBe(leftToRight('09:30:45 PM', 'ar'));
});
