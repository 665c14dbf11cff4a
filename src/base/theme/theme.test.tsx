import { Appearance } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { LocalStorage } from '@/network/store/LocalStorage';
import { keyValueStore } from '@/platform/store/keyValueStore';
import type { Theme } from './theme';

/** The app from a cold start, with what earlier runs have stored. */
const start = async () => {
  vi.resetModules();
  const theme = await import('./themeSlice');
  theme.initThemeData();
  const { dispatch } = await import('@/base/store/store');
  return { ...theme, reverseTicker: (reversed: boolean) => dispatch(theme.REVERSE_TICKER, reversed) };
};
const settingsOf = ({ name, colorMode, reversed }: Theme) => [name, colorMode, reversed];

beforeEach(() => {
  vi.spyOn(Appearance, 'getColorScheme').mockReturnValue('dark');
  for (const key of keyValueStore.keys()) keyValueStore.remove(key);
});

test.each([
  ['nothing', {}, ['dark', 'classic', true]],
  ['light', { KEY_SETTING_THEME_FOLLOW_SYSTEM: 'false' }, ['light', 'classic', true]],
  ['the phone', { KEY_SETTING_THEME_NAME: 'light' }, ['dark', 'classic', true]],
  [
    'the modern colours, swapped',
    { KEY_SETTING_THEME_COLOR_MODE: 'modern', KEY_SETTING_THEME_MODERN_REVERSED: 'true' },
    ['dark', 'modern', true],
  ],
  ['damage', { KEY_SETTING_THEME_COLOR_MODE: 'x', KEY_SETTING_THEME_NAME: 'y' }, ['dark', 'classic', true]],
])('with %s stored the app starts as %o', async (_, stored, settings) => {
  for (const [key, value] of Object.entries(stored)) LocalStorage.set(key, value);
  expect(settingsOf((await start()).themeSlice.read())).toEqual(settings);
});

test('each choice is in force at once, and after a restart', async () => {
  const first = await start();
  first.setThemeFollowSystem(false);
  first.changeTheme('light');
  first.changeColorMode('modern', false);
  first.reverseTicker(true);
  const chosen = settingsOf(first.themeSlice.read());
  expect(chosen).toEqual(['light', 'modern', true]);
  expect(settingsOf((await start()).themeSlice.read())).toEqual(chosen);
});

test('who chooses what the phone shows already keeps it when the phone changes', async () => {
  const { setThemeFollowSystem, changeTheme } = await start();
  setThemeFollowSystem(false);
  changeTheme('dark');
  expect((await start()).themeSlice.read().name).toBe('dark');
});

test('swapping exchanges the colours of rise and fall, and a choice that changes nothing draws nothing', async () => {
  const { changeTheme, reverseTicker, themeSlice } = await start();
  const before = themeSlice.read();
  changeTheme('dark');
  expect(themeSlice.read()).toBe(before);
  reverseTicker(false);
  const { increase, decrease } = themeSlice.read();
  expect([increase, decrease]).toEqual([before.decrease, before.increase]);
});

test("styles leave room for the phone's bars as it tells of them last", async () => {
  const { themeSlice } = await start();
  const { createStyles } = await import('./styles');
  const { Constants, setEdges } = await import('@/platform/build/constants');
  const styles = createStyles(() => ({ foot: { paddingBottom: Constants.bottomOffset } }));
  const room = () => styles(themeSlice.read()).foot.paddingBottom;
  expect(room()).toBe(16);
  setEdges({ top: 24, bottom: 48 });
  expect(room()).toBe(48);
  setEdges({ top: 0, bottom: 0 });
});
