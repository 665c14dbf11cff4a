import { readFile } from 'node:fs/promises';
import type jsQR from 'jsqr';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { demoSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { signIn } from './signIn';

const openApp = setUpApp();

/** What the app's own reader sees in a picture. */
const scan = async (page: Page, file: string) =>
  page.evaluate(
    async (address) => {
      const picture = new Image();
      picture.src = address;
      await picture.decode();
      const { naturalWidth: width, naturalHeight: height } = picture;
      const context = new OffscreenCanvas(width, height).getContext('2d');
      context?.drawImage(picture, 0, 0);
      const pixels = context?.getImageData(0, 0, width, height).data;
      const read: typeof jsQR = Reflect.get(window, 'jsQR');
      return pixels && read(pixels, width, height)?.data;
    },
    `data:image/jpeg;base64,${await readFile(file, 'base64')}`,
  );

test('whoever scans the saved picture of a bot signs up with its owner’s invitation, in each of its shapes', () =>
  openApp(
    async ({ page }) => {
      await signIn(page, demoSignIn);
      await page.goto('/bots');
      await page
        .getByRole('button', { name: /^More,/ })
        .nth(1)
        .click();
      await page.getByRole('dialog').getByText('Share', { exact: true }).click();
      await page.getByText('As a picture').click();
      const sheet = page.getByRole('dialog').filter({ has: page.getByRole('tablist') });
      const code = /V\d+/.exec((await sheet.getByText(/Invitation code/).textContent()) ?? '')?.[0];
      await page.addScriptTag({ path: 'node_modules/jsqr/dist/jsQR.js' });
      for (const shape of ['Portrait', 'Wide', 'Story', 'Square']) {
        await sheet.getByRole('tab', { name: shape }).click();
        const download = page.waitForEvent('download');
        await sheet.getByRole('button', { name: 'Save' }).click();
        expect(await scan(page, await (await download).path())).toMatch(new RegExp(`/signUp\\?r=${code}$`));
      }
    },
    { path: '/PreSignInPage' },
  ));
