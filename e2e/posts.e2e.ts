/*
 * Follows one post through two users: the first writes it with a picture and a bot, the second
 * finds it, likes it and copies the bot. Each `openApp` call has its own browser context, so the
 * second user starts signed out, while the post is kept by the sandbox that both calls share. The
 * second half therefore depends on the first.
 */
import { test } from 'vitest';
import { demoSignIn, friendSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { signIn } from './signIn';

const openApp = setUpApp();
/** A PNG image of one pixel. */
const picture = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg==',
  'base64',
);

test('a user posts a picture and a bot, and another one likes the post and copies the bot', async () => {
  await openApp(
    async ({ page }) => {
      await signIn(page, demoSignIn);
      await page.goto('/PostsPage');
      await page.getByRole('button', { name: 'Write a post' }).click();
      await page.getByRole('textbox', { name: 'What have you learned?' }).fill('A quiet week');
      // Starts waiting before the click that opens the file chooser, and is awaited only after it.
      // Awaiting it here would block, as nothing has opened a chooser yet.
      const choosing = page.waitForEvent('filechooser');
      await page.getByRole('button', { name: 'Add a picture' }).click();
      await (await choosing).setFiles({ name: 'week.png', mimeType: 'image/png', buffer: picture });
      await page.getByRole('button', { name: 'Remove picture 1' }).waitFor();
      await page.getByRole('button', { name: 'Attach', exact: true }).click();
      // One of the running bots that the demo account starts with.
      await page.getByRole('button', { name: /XRP\/USDT/ }).click();
      // Looks inside the dialog, because the button that opened it has the same name.
      await page.getByRole('dialog').getByRole('button', { name: 'Attach', exact: true }).click();
      await page.getByRole('button', { name: 'Remove XRP/USDT' }).waitFor();

      // The app stays on the page and asks, so `goBack` never resolves.
      void page.goBack().catch(() => {});
      // Staying must keep the draft: the picture and the bot attached before are expected in the
      // published post below.
      await page.getByRole('button', { name: 'Keep writing' }).click();
      await page.getByRole('button', { name: 'Post', exact: true }).click();
      await page.getByRole('heading', { name: 'Comments' }).waitFor();
      await page.getByRole('button', { name: 'Picture 1' }).waitFor();
      await page.getByRole('link', { name: /XRP\/USDT/ }).waitFor();
    },
    { path: '/PreSignInPage' },
  );
  await openApp(
    async ({ page }) => {
      await signIn(page, friendSignIn);
      await page.goto('/PostsPage');
      await page.getByText('A quiet week').click();
      await page.getByRole('heading', { name: 'Comments' }).waitFor();
      const liked = page.waitForResponse(/order_feed_like/);
      // The list of posts below this page has such buttons, too.
      await page.getByRole('button', { name: 'Like', exact: true }).last().click();
      // A reload before the response could cancel the request. After it, the page has to get the
      // like from the server.
      await liked;
      await page.reload();
      await page.getByRole('button', { name: /^You like it/ }).waitFor();

      await page.getByRole('button', { name: 'Copy the bot' }).click();
      // An unusual amount, so that the "543.00" at the end can be recognised as this copy.
      await page.getByRole('textbox', { name: 'Investment' }).fill('543');
      await page.getByRole('button', { name: 'Copy with 543 USDT' }).click();
      await page.getByRole('button', { name: 'Start the bot' }).click();
      // This user has followers, so the app asks for a note to them.
      await page.getByText('Without a note').click();
      await page.getByText('543.00').first().waitFor();
    },
    { path: '/PreSignInPage' },
  );
});
