import type { Page } from 'playwright-core';
import { expect } from 'vitest';

/** The code that has reached an address since its last one was used. */
export const codeFor = async (page: Page, receiver: string): Promise<string> => {
  const read = async () => {
    const reply = await page.request.get(`/sandbox/mails?to=${encodeURIComponent(receiver)}`);
    return (await reply.json())[0];
  };
  await expect.poll(read).toMatchObject({ isUsed: false });
  return (await read()).code;
};

/** The home page stands when its name does. */
export const atHome = (page: Page) => page.getByRole('heading', { name: 'Velkor', exact: true }).waitFor();

interface Account {
  account: string;
  password: string;
}

/** From the page that asks who one is, to where one came from. */
export const sayWho = async (page: Page, { account, password }: Account) => {
  await page.getByRole('button', { name: /Continue with e-mail/ }).click();
  await page.getByRole('textbox', { name: 'E-mail address' }).fill(account);
  await page.getByRole('textbox', { name: 'Password' }).fill(password);
  await page.getByRole('textbox', { name: 'Password' }).press('Enter');
  await page.getByRole('textbox', { name: 'E-mail code' }).fill(await codeFor(page, account));
  await page.getByRole('button', { name: 'Confirm' }).click();
};

/** The same on the way to the home page. */
export const signIn = async (page: Page, who: Account) => {
  await sayWho(page, who);
  await atHome(page);
};
