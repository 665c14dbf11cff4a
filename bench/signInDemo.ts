import type { Page } from 'playwright-core';
import { demoSignIn } from '../sandbox/account/accounts';
import type { Mail } from '../sandbox/account/codes';

/** Signs in to the app with e-mail and password. */
export const signInDemo = async (page: Page, origin: string, { account, password } = demoSignIn) => {
  await page.goto(`${origin}/PreSignInPage`);
  await page.getByRole('button', { name: /Continue with e-mail/ }).click();
  await page.getByRole('textbox', { name: 'E-mail address' }).fill(account);
  await page.getByRole('textbox', { name: 'Password' }).fill(password);
  await page.getByRole('textbox', { name: 'Password' }).press('Enter');
  const code = page.getByRole('textbox', { name: 'E-mail code' });
  await code.waitFor();
  // The app can show the field before the sandbox has sent the mail. Until then, there are only used codes of earlier sign-ins.
  const address = `${origin}/sandbox/mails?to=${encodeURIComponent(account)}`;
  let mail: Mail | undefined;
  while (!mail) {
    const mails: Mail[] = await (await page.request.get(address)).json();
    mail = mails.find(({ isUsed }) => !isUsed);
  }
  await code.fill(mail.code);
  await page.getByRole('button', { name: 'Confirm' }).click();
  await page.getByRole('heading', { name: 'Velkor', exact: true }).waitFor();
};
