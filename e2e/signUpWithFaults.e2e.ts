import { expect, test } from 'vitest';
import { setUpApp } from './openApp';

const openApp = setUpApp();
const account = 'kim@example.com';
/** Receives each step of the registration, such as the code and the password. */
const registration = '/accountServiceHost/account/register_v2';

test('a new user keeps the code and the password despite a reload and server errors', () =>
  openApp(
    async ({ page, sandbox }) => {
      const address = page.getByRole('textbox', { name: 'E-mail address' });
      const code = page.getByRole('textbox', { name: 'E-mail code' });
      const askForCode = async () => {
        await address.fill(account);
        await page.getByRole('button', { name: 'Send code' }).click();
        await code.waitFor();
      };
      const readMails = () => page.request.get(`/sandbox/mails?to=${account}`).then((reply) => reply.json());

      await page.getByRole('button', { name: 'Continue with e-mail' }).click();
      await askForCode();
      await expect.poll(readMails).toHaveLength(1);
      await page.getByText(/^Resend in/).waitFor();
      // Phones reload pages by themselves while the user is in the mail app.
      await page.reload();
      await page.getByText(/confirmation has ended/).waitFor();
      // The button below the text, not the arrow in the header.
      await page.getByRole('button', { name: 'Back' }).last().click();
      // The next code could be sent after a minute.
      sandbox.clock.shift(90_000);
      await askForCode();
      const mails = await readMails();
      // The first code is still valid, so the app has not requested another one.
      expect(mails).toHaveLength(1);
      await code.fill(mails[0].code);

      for (const button of ['Continue', 'Create account']) {
        if (button === 'Create account')
          await page.getByRole('textbox', { name: 'New password' }).fill('Sandbox2026');
        sandbox.faults.add({ path: registration, kind: 'serverError' });
        await page.getByRole('button', { name: button }).click();
        await page.getByText(/We didn't get an answer/).waitFor();
        sandbox.faults.clear();
        await page.getByRole('button', { name: button }).click();
      }
      // New users continue with the verification of their identity.
      await page.waitForURL('**/KYC_LEVEL_ONE_APPLY**');
    },
    { path: '/PreSignUpPage' },
  ));
