/*
 * Writes, answers and deletes comments on a bot the way a guest would who signs in on the way. The
 * steps build on each other: the reply needs the first comment, and the deletion relies on the
 * reply being the newest. Two drafts are abandoned, once by going back and once with the Close
 * button, and the app has to ask both times.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { demoSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { submitSignIn } from './signIn';

const openApp = setUpApp();
/**
 * Several buttons on the page can share a name, so this takes the first in document order. `exact`
 * has no effect on regular expressions.
 */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).first().click();

test('a guest signs in to comment on a bot, replies, deletes, and is warned before a draft is lost', () =>
  openApp(
    async ({ page }) => {
      await page.getByRole('tab', { name: 'Most copied' }).click();
      // One of the bots that the sandbox's lead traders have published.
      await page.getByRole('link', { name: /Calm waters/ }).click();
      await press(page, 'Write a comment');
      await press(page, 'Sign in');
      await submitSignIn(page, demoSignIn);

      const field = page.getByRole('textbox', { name: 'What do you think?' });
      // The field is opened again, because the first press only led to the sign-in.
      await press(page, 'Write a comment');
      await field.fill('A calm start');
      // The app stays on the page and asks, so `goBack` never resolves.
      void page.goBack().catch(() => {});
      await press(page, 'Keep writing');
      await press(page, 'Send');
      // The draft in the text area doesn't count: the text has to appear elsewhere on the page, as
      // a posted comment.
      await page.getByText('A calm start').and(page.locator(':not(textarea)')).waitFor();
      await field.waitFor({ state: 'detached' });

      await press(page, 'Reply');
      await field.fill('And a calm end');
      await press(page, 'Send');
      await page.getByText(/^To .*Demo/).waitFor();
      await field.waitFor({ state: 'detached' });

      // The newest comment comes first: this deletes the reply.
      await press(page, /^What to do with the text of/);
      await press(page, 'Delete');
      await page.getByRole('dialog').getByText('Delete this comment?').waitFor();
      // The first "Delete" only opens the question; this one answers it.
      await press(page, 'Delete');
      await page.getByText('And a calm end').waitFor({ state: 'detached' });
      // Only the reply may go, and the comment that it answered has to stay.
      expect(await page.getByText('A calm start').count()).toBe(1);

      await press(page, 'Reply');
      await field.fill('Half a thou');
      await press(page, 'Close');
      // Unlike "Keep writing" above, this gives up the draft, so the field closes without anything
      // being sent.
      await press(page, 'Leave');
      await field.waitFor({ state: 'detached' });
    },
    { path: '/BotRankPage' },
  ));
