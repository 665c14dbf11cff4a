import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { dispatchTradeConfigure } from '@/base/trade/tradeConfig';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Constants } from '@/platform/build/constants';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { languageFolder } from '@/platform/store/languageFolder';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { changeNewLang, initAppLang } from './AppLang';
import { createAppLangInfo } from './createAppLangInfo';
import { downLangSource } from './downLangSource';
import { localeData } from './localeData';
import { RemoteTranslations } from './RemoteTranslations';
import { $st } from './translate';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
});
afterAll(() => sandbox.close());
beforeEach(() => {
  for (const key of keyValueStore.keys()) keyValueStore.remove(key);
  Constants.isDunra = false;
  setDependenciesForTests(sandbox.origin);
});

const inForce = async (locale: string) => (await createAppLangInfo(locale)).locale;

test('a language that the app does not speak is English, until the user has added it', async () => {
  expect([await inForce('de'), await inForce('en-US'), await inForce('ko')]).toEqual(['de', 'en', 'en']);
  await languageFolder.write('ko', '{}');
  expect(await inForce('ko')).toBe('en');

  await downLangSource(`${sandbox.origin}/feedImageHost/common_s3_file/texts-ko.json`);
  const { locale, message } = await createAppLangInfo('ko');
  expect([locale, message.setting_language, message.common_back]).toEqual(['ko', '언어', 'Back']);

  dispatchTradeConfigure({ setting_custom_lang: false });
  expect(await inForce('ko')).toBe('en');
  dispatchTradeConfigure({});
});

test('the sister edition speaks three languages, and else English, and calls itself by its own name', async () => {
  Constants.isDunra = true;
  expect([await inForce('zh-TW'), await inForce('ja')]).toEqual(['zh-TW', 'en']);
  expect($st('a text of the servers', undefined, 'A Velkor user')).toBe('A Dunra user');
});

test.each([
  ['no language', 'texts-../../x.json'],
  ['no texts', 'trade_config.json', 'ko.json'],
])('a file that holds %s is refused, and nothing is kept of it', async (_, file, name?: string) => {
  const address = `${sandbox.origin}/feedImageHost/common_s3_file/${file}`;
  await expect(downLangSource(address, undefined, name)).rejects.toThrow(/language|texts/);
  expect(await languageFolder.list()).toEqual([]);
});

test.each([
  ['zh-Hans-HK', 'zh-CN'],
  ['zh-HK', 'zh-TW'],
  ['zh-Hant-CN', 'zh-TW'],
  ['zh', 'zh-CN'],
  ['de-AT', 'de'],
])('a phone in %s starts in %s', async (locale, spoken) => {
  Constants.locale = locale;
  await initAppLang();
  expect(localeData.read().locale).toBe(spoken);
});

test('of two choices in a row the later one counts, and is there after a restart', async () => {
  await initAppLang();
  changeNewLang('de');
  changeNewLang('fr');
  await vi.waitFor(() => expect(localeData.read().locale).toBe('fr'));
  expect(keyValueStore.get('local/KEY_SETTING_LANGUAGE')).toBe('fr');
});

/** As when the connection is lost: texts can't be had this time. */
const loseTexts = (times: number) => {
  const resolver = vi.spyOn(RemoteTranslations, 'finalTranslationResolver');
  for (let time = 0; time < times; time += 1) resolver.mockRejectedValueOnce(new Error('lost'));
};
const { documentElement: page } = document;

test('a choice that can not be loaded changes nothing: neither texts nor the direction of lines', async () => {
  changeNewLang('de');
  await vi.waitFor(() => expect(localeData.read().locale).toBe('de'));
  loseTexts(1);
  changeNewLang('ar');
  await vi.waitFor(() => expect(Constants.locale).toBe('de'));
  expect([page.dir, page.lang, keyValueStore.get('local/KEY_SETTING_LANGUAGE')]).toEqual(['ltr', 'de', 'de']);
});

test('a start without its language speaks English until that can be had', async () => {
  Constants.locale = 'ar';
  loseTexts(1);
  await initAppLang();
  expect([localeData.read().locale, page.dir]).toEqual(['en', 'ltr']);
  await vi.waitFor(() => expect([localeData.read().locale, page.dir]).toEqual(['ar', 'rtl']));
});

test('a start without any texts fails', async () => {
  loseTexts(2);
  await expect(initAppLang()).rejects.toThrow('lost');
});

test('a phone in India speaks Hindi, which nobody else is offered', async () => {
  Constants.locale = 'hi-IN';
  await initAppLang();
  expect(localeData.read().locale).toBe('hi');
});

test("a phone whose language the app doesn't speak gets English, from left to right", async () => {
  Constants.locale = 'he-IL';
  await initAppLang();
  expect([localeData.read().locale, page.dir, page.lang]).toEqual(['en', 'ltr', 'en']);
});

test('a text from outside that is no sound message is shown as it stands', async () => {
  await languageFolder.write('nl', JSON.stringify({ setting_language: 'Taal {', common_back: 'Terug {x}' }));
  changeNewLang('nl');
  await vi.waitFor(() => expect(localeData.read().locale).toBe('nl'));
  expect([$st('setting_language'), $st('common_back')]).toEqual(['Taal {', 'Terug {x}']);
});
