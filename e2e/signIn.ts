import type { Page } from 'playwright-core';
import { expect } from 'vitest';

/** Returns the latest code that was sent to an e-mail address or phone number, and waits for it if needed. */
export const codeFor = async (page: Page, receiver: string): Promise<string> => {
  const read = async () => {
    const reply = await page.request.get(`/sandbox/mails?to=${encodeURIComponent(receiver)}`);
    return (await reply.json())[0];
  };
  await expect.poll(read).toMatchObject({ isUsed: false });
  return (await read()).code;
};

/** Waits for the home page. */
export const waitForHome = (page: Page) =>
  page.getByRole('heading', { name: 'Velkor', exact: true }).waitFor();

interface Account {
  account: string;
  password: string;
}

/** Signs in on the sign-in page, which then returns to the previous page. */
export const submitSignIn = async (page: Page, { account, password }: Account) => {
  await page.getByRole('button', { name: /Continue with e-mail/ }).click();
  await page.getByRole('textbox', { name: 'E-mail address' }).fill(account);
  await page.getByRole('textbox', { name: 'Password' }).fill(password);
  await page.getByRole('textbox', { name: 'Password' }).press('Enter');
  await page.getByRole('textbox', { name: 'E-mail code' }).fill(await codeFor(page, account));
  await page.getByRole('button', { name: 'Confirm' }).click();
};

/** Signs in on the sign-in page, and waits for the home page. */
export const signIn = async (page: Page, signInData: Account) => {
  await submitSignIn(page, signInData);
  await waitForHome(page);
};
