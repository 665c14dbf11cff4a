import { expect, test, vi } from 'vitest';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { languageFolder } from '@/platform/store/languageFolder';

/** Starts the app again, without the texts that the test setup has loaded. No server listens at its address. */
const startApp = async () => {
  vi.resetModules();
  const { setDependenciesForTests: setDependencies } =
    await import('@/network/dependency/setDependenciesForTests');
  setDependencies('http://127.0.0.1:1');
  const { changeNewLang } = await import('./AppLang');
  const { initAppLang } = await import('./initAppLang');
  const { loadTexts } = await import('./loadTexts');
  const translate = await import('./translate');
  await initAppLang();
  return {
    changeNewLang,
    loadTexts,
    read: () => [translate.$st('common_back'), translate.$st('setting_language')],
  };
};

// Stores the texts of an added language, as on phones. Browsers only store their URL, as their storage isn't protected, and request
// the texts at each start.
vi.mock('@/platform/store/languageFolder', async (importOriginal) => {
  const original = await importOriginal<{ languageFolder: typeof languageFolder }>();
  return { languageFolder: { ...original.languageFolder, isProtected: true } };
});

test('loads the texts of an area when it opens, also in languages that are selected later', async () => {
  keyValueStore.set('local/KEY_SETTING_LANGUAGE', 'de');
  const { changeNewLang, loadTexts, read } = await startApp();
  // The texts of the settings haven't loaded yet, so the id is shown.
  expect(read()).toEqual(['Zurück', 'setting_language']);
  const loading = loadTexts('settings');
  changeNewLang('fr');
  await loading;
  await vi.waitFor(() => expect(read()).toEqual(['Retour', 'Langue']));
});

test('restores an added language with a region after a restart', async () => {
  await languageFolder.write('nl-BE', JSON.stringify({ common_back: 'Terug!' }));
  keyValueStore.set('local/KEY_SETTING_LANGUAGE', 'nl-BE');
  const { loadTexts, read } = await startApp();
  await loadTexts('settings');
  // Texts that the added language lacks are English.
  expect(read()).toEqual(['Terug!', 'Language']);
});
