import { expect, test } from 'vitest';
import { setUpApp } from './openApp';

const openApp = setUpApp();
const account = 'ann@example.com';
const password = 'Sandbox2026';

test('a new user signs up, signs out, and gets back in with the right password only', () =>
  openApp(
    async ({ page, sandbox }) => {
      const enterCode = async (button: string) => {
        const field = page.getByRole('textbox', { name: 'E-mail code' });
        await field.waitFor();
        // The field is there before the code is.
        const readMails = () =>
          page.request.get(`/sandbox/mails?to=${account}`).then((reply) => reply.json());
        await expect.poll(readMails).not.toHaveLength(0);
        const [latest] = await readMails();
        await field.fill(latest.code);
        await page.getByRole('button', { name: button }).click();
      };

      await page.getByRole('button', { name: 'Continue with e-mail' }).click();
      await page.getByRole('textbox', { name: 'E-mail address' }).fill(account);
      await page.getByRole('button', { name: 'Send code' }).click();
      await enterCode('Continue');
      await page.getByRole('textbox', { name: 'New password' }).fill(password);
      await page.getByRole('button', { name: 'Create account' }).click();
      await page.waitForURL('**/KYC_LEVEL_ONE_APPLY**');

      await page.goto('/SignedDevicesPage');
      await page.getByRole('button', { name: /^Browser/ }).click();
      await page.getByRole('dialog').getByRole('button', { name: 'Sign out' }).click();
      await page.getByRole('timer').waitFor();
      // The app forgets the account once the service has heard of it.
      await page.waitForFunction(() => !localStorage.getItem('local/KEY_ACCOUNT_INFO')?.includes('"userId"'));

      sandbox.clock.shift(61_000);
      await page.goto('/PreSignInPage');
      await page.getByRole('button', { name: /Continue with e-mail/ }).click();
      const field = page.getByRole('textbox', { name: 'Password' });
      await field.fill('Wrong2026');
      await field.press('Enter');
      await page.getByText(/password is wrong/).waitFor();
      await field.fill(password);
      await field.press('Enter');
      await enterCode('Confirm');
      await page.getByRole('timer').waitFor();
    },
    { path: '/PreSignUpPage' },
  ));
