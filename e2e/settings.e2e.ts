/*
 * Drives the settings pages in a browser and judges each choice by what the page then shows. Both
 * tests make a choice, wait for its visible sign and only then go on, since reads through
 * `evaluate` happen once and don't wait. The first test also loads the app anew to prove that the
 * choices outlast the page; the second takes the texts of its new language from the sandbox.
 */
import { expect, test } from 'vitest';
import { setUpApp } from './openApp';

const openApp = setUpApp();

test('theme, language and start page change at once, and last after a restart', () =>
  openApp(
    async ({ page }) => {
      // A function, since the colour is read three times: before the change, after it and after
      // the restart.
      const background = () => page.evaluate(() => getComputedStyle(document.body).backgroundColor);
      const light = await background();
      await page.getByRole('button', { name: /Appearance/ }).click();
      await page.getByRole('radio', { name: 'Dark' }).click();
      // The button's name includes the chosen value, so this holds the test back until the choice
      // has arrived. The next line reads the colour just once.
      await page.getByRole('button', { name: /Appearance.*Dark/ }).waitFor();
      expect(await background()).not.toBe(light);

      await page.getByRole('button', { name: /Start page/ }).click();
      await page.getByRole('radio', { name: 'Markets' }).click();
      await page.getByRole('button', { name: /Start page.*Markets/ }).waitFor();

      await page.getByRole('button', { name: /Language/ }).click();
      await page.getByRole('radio', { name: 'العربية' }).click();
      // The language is saved once its texts are loaded, so wait for the title "Language" in Arabic.
      await page.getByRole('heading', { name: 'اللغة' }).waitFor();
      expect(await page.evaluate(() => document.documentElement.dir)).toBe('rtl');

      // Loading a new document drops what the app held in memory. The path names no page, so the
      // app has to pick the start page itself.
      await page.goto('/');
      // "Markets" in Arabic, the selected start page.
      await page.getByRole('tab', { selected: true, name: 'الأسواق' }).waitFor();
      expect(await page.evaluate(() => document.documentElement.lang)).toBe('ar');
      expect(await background()).not.toBe(light);
    },
    { path: '/customSetting' },
  ));

test('a language that the user adds applies at once, and stays in the list', () =>
  openApp(
    async ({ page, sandbox }) => {
      // Korean is not part of the app. The user enters the address of its texts.
      const added = page.getByRole('radio', { name: '한국어' });
      await page.getByRole('button', { name: 'Add a language' }).click();
      await page.getByRole('textbox').fill(`${sandbox.origin}/feedImageHost/common_s3_file/texts-ko.json`);
      await page.getByRole('button', { name: 'Confirm' }).click();
      // `and` needs one element that matches both locators: the new language must be selected, not
      // merely listed.
      await added.and(page.getByRole('radio', { checked: true })).waitFor();
      // "Language" in Korean.
      await page.getByRole('heading', { name: '언어' }).waitFor();
      await page.getByRole('radio', { name: 'English' }).click();
      await page.getByRole('heading', { name: 'Language' }).waitFor();
      // Korean is no longer the selected language here, so the entry can't be there just because
      // it is in use.
      await added.waitFor();
    },
    { path: '/LanguagePage' },
  ));
