import { readFile } from 'node:fs/promises';
import type jsQR from 'jsqr';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { demoSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { signIn } from './signIn';

const openApp = setUpApp();

/** Reads the QR code of a picture with the library that the app uses. */
const scan = async (page: Page, file: string) =>
  page.evaluate(
    async (address) => {
      const image = new Image();
      image.src = address;
      await image.decode();
      const { naturalWidth: width, naturalHeight: height } = image;
      const context = new OffscreenCanvas(width, height).getContext('2d');
      context?.drawImage(image, 0, 0);
      const pixels = context?.getImageData(0, 0, width, height).data;
      // The test has added the library to the page.
      const readCode: typeof jsQR = Reflect.get(window, 'jsQR');
      return pixels && readCode(pixels, width, height)?.data;
    },
    `data:image/jpeg;base64,${await readFile(file, 'base64')}`,
  );

test('the QR code on the picture of a bot contains its owner’s invitation, in each format', () =>
  openApp(
    async ({ page }) => {
      await signIn(page, demoSignIn);
      await page.goto('/bots');
      // The menu of the second bot in the list.
      await page
        .getByRole('button', { name: /^More,/ })
        .nth(1)
        .click();
      await page.getByRole('dialog').getByText('Share', { exact: true }).click();
      await page.getByText('As a picture').click();
      const sheet = page.getByRole('dialog').filter({ has: page.getByRole('tablist') });
      const invitationCode = /V\d+/.exec((await sheet.getByText(/Invitation code/).textContent()) ?? '')?.[0];
      // On a page of its own, as the app's page allows no scripts besides its own.
      const scanner = await page.context().newPage();
      await scanner.addScriptTag({ path: 'node_modules/jsqr/dist/jsQR.js' });
      for (const format of ['Portrait', 'Wide', 'Story', 'Square']) {
        await sheet.getByRole('tab', { name: format }).click();
        const download = page.waitForEvent('download');
        await sheet.getByRole('button', { name: 'Save' }).click();
        expect(await scan(scanner, await (await download).path())).toMatch(
          new RegExp(`/signUp\\?r=${invitationCode}$`),
        );
      }
    },
    { path: '/PreSignInPage' },
  ));
