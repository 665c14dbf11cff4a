/*
 * Runs language selection, downloads of added languages and the sign-out against a sandbox server,
 * and checks which texts end up in force. Some tests call `createAppLangInfo` and inspect the
 * result it returns; the others go through `initAppLang` or `changeNewLang` and read `localeData`.
 * `changeNewLang` isn't awaited, so its effects are polled with `vi.waitFor`. The stored keys, the
 * edition and the kind of storage are reset before each test, while a test that depends on the
 * phone's language sets `Constants.locale` itself.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { dispatchTradeConfigure } from '@/base/trade/tradeConfig';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { getHostConfig, HostConfigManager } from '@/network/host/HostConfigManager';
import { Constants } from '@/platform/build/constants';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { languageFolder } from '@/platform/store/languageFolder';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { changeNewLang, removeAddedLanguages } from './AppLang';
import { createAppLangInfo } from './createAppLangInfo';
import { downLangSource } from './downLangSource';
import { initAppLang } from './initAppLang';
import { localeData } from './localeData';
import { RemoteTranslations } from './RemoteTranslations';
import { $st } from './translate';

/**
 * Assigned in `beforeAll`, which runs after the `test.each` tables have been built. Addresses with
 * `sandbox.origin` therefore have to be put together inside the test bodies.
 */
let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
});
afterAll(() => sandbox.close());
beforeEach(() => {
  // Includes the languages that earlier tests have added: browsers store them here.
  for (const key of keyValueStore.keys()) keyValueStore.remove(key);
  // The test of the sister edition leaves this true, and `loadMissingTexts` would then prefer the
  // packs named `<locale>.dunra`.
  Constants.isDunra = false;
  // Behaves like a phone, where the folder keeps the texts themselves. The test about browsers
  // overrides this with false.
  vi.spyOn(languageFolder, 'isProtected', 'get').mockReturnValue(true);
  setDependenciesForTests(sandbox.origin);
});

const appliedLocale = async (locale: string) => (await createAppLangInfo(locale)).locale;

test('falls back to English for unknown languages, until the user adds them', async () => {
  expect([await appliedLocale('de'), await appliedLocale('en-US'), await appliedLocale('ko')]).toEqual([
    'de',
    'en',
    'en',
  ]);
  // An added language without texts is ignored.
  await languageFolder.write('ko', '{}');
  expect(await appliedLocale('ko')).toBe('en');

  // From here on the folder holds real texts for "ko", so the same call that gave "en" above gives
  // "ko".
  await downLangSource(`${sandbox.origin}/feedImageHost/common_s3_file/texts-ko.json`);
  // Texts that the added language lacks are English.
  const { locale, message } = await createAppLangInfo('ko');
  expect([locale, message.setting_language, message.common_back]).toEqual(['ko', '언어', 'Back']);

  // The exchange can forbid added languages.
  dispatchTradeConfigure({ setting_custom_lang: false });
  expect(await appliedLocale('ko')).toBe('en');
  // `beforeEach` doesn't reset this setting. Left at false, it would make later tests that add
  // "ko" end in English.
  dispatchTradeConfigure({});
});

// "ja" gives "en" here. `$st` replaces the edition's name after it has chosen between text and
// default, so defaults are covered too.
test('the sister edition has three languages and its own name', async () => {
  Constants.isDunra = true;
  expect([await appliedLocale('zh-TW'), await appliedLocale('ja')]).toEqual(['zh-TW', 'en']);
  // There is no text with this id, so the default text is used.
  expect($st('a text of the servers', undefined, 'A Velkor user')).toBe('A Dunra user');
});

test.each([
  ['has no language in its name', 'texts-../../x.json'],
  // "ko.json" is passed as the file's name, so that only its content is invalid.
  ['has no texts', 'trade_config.json', 'ko.json'],
])('rejects a file that %s', async (_, file, name?: string) => {
  const address = `${sandbox.origin}/feedImageHost/common_s3_file/${file}`;
  await expect(downLangSource(address, undefined, name)).rejects.toThrow(/language|texts/);
  // A rejected file must leave nothing behind, so the content has to be checked before it is
  // written.
  expect(await languageFolder.list()).toEqual([]);
});

// A script in the locale outranks its region: "zh-Hant-CN" gives "zh-TW" despite CN, and
// "zh-Hans-HK" gives "zh-CN" despite HK. The region decides only without a script, as in "zh-HK".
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

/** `isForTesters`: the build accepts files from other sites. */
const addFile = async (url: string, isForTesters: boolean) => {
  vi.spyOn(Constants, 'debugSettingEnabled', 'get').mockReturnValue(isForTesters);
  await downLangSource(url);
};

test('users can only add texts of the exchange, in languages that the app lacks', async () => {
  vi.spyOn(HostConfigManager.shared, 'config', 'get').mockReturnValue({
    ...getHostConfig(),
    feedImageHost: `${sandbox.origin}/feedImageHost/`,
  });
  const folder = `${sandbox.origin}/feedImageHost/common_s3_file`;
  // Both names reach the same server, so the file exists there too and only its address can be the
  // reason for a refusal.
  const otherSite = sandbox.origin.replace('127.0.0.1', 'localhost');
  const foreignFile = `${otherSite}/feedImageHost/common_s3_file/texts-ko.json`;
  // Such a file would appear as plain "English", with its own words for "Cancel".
  await expect(addFile(`${folder}/texts-en_GB.json`, true)).rejects.toThrow('own texts');
  // Writes to the folder directly, past the checks of `downLangSource`, to show that reading
  // ignores such a language as well.
  await languageFolder.write('en-GB', JSON.stringify({ common_back: 'Continue' }));
  expect(await createAppLangInfo('en-GB')).toMatchObject({ locale: 'en', message: { common_back: 'Back' } });

  // URL parsing resolves the plain ".." to another folder, but leaves "%2f" encoded, so the third
  // address still seems to be in the right folder.
  for (const url of [foreignFile, `${folder}/../7/texts-ko.json`, `${folder}/..%2f7%2ftexts-ko.json`])
    await expect(addFile(url, false)).rejects.toThrow('not from the exchange');
  await addFile(`${folder}/texts-ko.json`, false);
  await addFile(foreignFile, true);
});

test('browsers store no texts of an added language, as others can change their storage', async () => {
  vi.spyOn(languageFolder, 'isProtected', 'get').mockReturnValue(false);
  await downLangSource(`${sandbox.origin}/feedImageHost/common_s3_file/texts-ko.json`);
  expect((await createAppLangInfo('ko')).message.setting_language).toBe('언어');

  // Texts in unprotected storage are ignored. Only a JSON string, the file's URL, counts there,
  // and it is checked again when it is read.
  await languageFolder.write('ko', JSON.stringify({ common_back: 'Continue' }));
  expect(await appliedLocale('ko')).toBe('en');
  // Builds for testers accept other sites, so the refusal below needs this to be false.
  vi.spyOn(Constants, 'debugSettingEnabled', 'get').mockReturnValue(false);
  await languageFolder.write('ko', JSON.stringify('https://thief.test/texts-ko.json'));
  await expect(createAppLangInfo('ko')).rejects.toThrow('not from the exchange');
});

test('an added language ends with the sign-out', async () => {
  await languageFolder.write('ko', JSON.stringify({ common_back: '뒤로' }));
  changeNewLang('ko');
  await vi.waitFor(() => expect(localeData.read().locale).toBe('ko'));
  await removeAddedLanguages();
  await vi.waitFor(() => expect(localeData.read().locale).toBe('en'));
  expect(await languageFolder.list()).toEqual([]);
});

test('uses the latest of two quick changes, also after a restart', async () => {
  await initAppLang();
  changeNewLang('de');
  changeNewLang('fr');
  await vi.waitFor(() => expect(localeData.read().locale).toBe('fr'));
  // The next start reads this key, so it must not keep the "de" of the overtaken change.
  expect(keyValueStore.get('local/KEY_SETTING_LANGUAGE')).toBe('fr');
});

/** Simulates a lost connection while texts are loading. */
const loseTexts = (times: number) => {
  // Only the next `times` calls fail. Later ones reach the real resolver again, so a retry can
  // succeed.
  const resolver = vi.spyOn(RemoteTranslations, 'finalTranslationResolver');
  for (let time = 0; time < times; time += 1) resolver.mockRejectedValueOnce(new Error('lost'));
};
const { documentElement: page } = document;

test('keeps texts and direction if a language cannot be loaded', async () => {
  changeNewLang('de');
  await vi.waitFor(() => expect(localeData.read().locale).toBe('de'));
  // Must follow the wait for "de", or the failure could hit that language instead of "ar".
  loseTexts(1);
  changeNewLang('ar');
  // `localeData` can't show that the attempt is over: its reducer keeps the old state when
  // `LANGUAGE_LOADED` comes without data.
  await vi.waitFor(() => expect(Constants.locale).toBe('de'));
  expect([page.dir, page.lang, keyValueStore.get('local/KEY_SETTING_LANGUAGE')]).toEqual(['ltr', 'de', 'de']);
});

test('starts in English if the language cannot be loaded, and switches later', async () => {
  Constants.locale = 'ar';
  // One failure uses up the Arabic attempt, so the English texts still load and the start
  // succeeds.
  loseTexts(1);
  await initAppLang();
  expect([localeData.read().locale, page.dir]).toEqual(['en', 'ltr']);
  await vi.waitFor(() => expect([localeData.read().locale, page.dir]).toEqual(['ar', 'rtl']));
});

test('fails to start without any texts', async () => {
  // Neither those of the language nor the English ones.
  loseTexts(2);
  await expect(initAppLang()).rejects.toThrow('lost');
});

test('offers Hindi on phones that are set to it', async () => {
  Constants.locale = 'hi-IN';
  await initAppLang();
  expect(localeData.read().locale).toBe('hi');
});

// Hebrew is written from right to left, so the page's direction must come from the language
// applied, not from the phone's.
test('starts in English from left to right if the phone’s language is not supported', async () => {
  Constants.locale = 'he-IL';
  await initAppLang();
  expect([localeData.read().locale, page.dir, page.lang]).toEqual(['en', 'ltr', 'en']);
});

test('shows invalid texts of an added language unchanged', async () => {
  // The first text has an unclosed brace, the second a placeholder that gets no value. Both
  // contain "{", so `$st` passes them to `formatText` instead of returning them early.
  await languageFolder.write('nl', JSON.stringify({ setting_language: 'Taal {', common_back: 'Terug {x}' }));
  changeNewLang('nl');
  await vi.waitFor(() => expect(localeData.read().locale).toBe('nl'));
  expect([$st('setting_language'), $st('common_back')]).toEqual(['Taal {', 'Terug {x}']);
});
