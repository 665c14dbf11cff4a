import { expect, test, vi } from 'vitest';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { languageFolder } from '@/platform/store/languageFolder';

/** The app as it starts: setting up the tests has brought all texts. */
const startAnew = async () => {
  vi.resetModules();
  const { setDependenciesForTests: lendForTests } =
    await import('@/network/dependency/setDependenciesForTests');
  lendForTests('http://127.0.0.1:1');
  const { changeNewLang, initAppLang } = await import('./AppLang');
  const { loadTexts } = await import('./loadTexts');
  const translate = await import('./translate');
  await initAppLang();
  return {
    changeNewLang,
    loadTexts,
    read: () => [translate.$st('common_back'), translate.$st('setting_language')],
  };
};

test('an area brings its texts when it is first opened, in the language of the moment and in later ones', async () => {
  keyValueStore.set('local/KEY_SETTING_LANGUAGE', 'de');
  const { changeNewLang, loadTexts, read } = await startAnew();
  expect(read()).toEqual(['Zurück', 'setting_language']);
  const bringing = loadTexts('settings');
  changeNewLang('fr');
  await bringing;
  await vi.waitFor(() => expect(read()).toEqual(['Retour', 'Langue']));
});

test('a language of a region that the user has added is in force after a restart', async () => {
  await languageFolder.write('pt-BR', JSON.stringify({ common_back: 'Voltar!' }));
  keyValueStore.set('local/KEY_SETTING_LANGUAGE', 'pt-BR');
  const { loadTexts, read } = await startAnew();
  await loadTexts('settings');
  expect(read()).toEqual(['Voltar!', 'Language']);
});
