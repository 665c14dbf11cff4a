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

const light = (hex: string) => {
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((place) => {
    const share = Number.parseInt(hex.slice(place, place + 2), 16) / 255;
    return share <= 0.040_45 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
};

test.each(['light', 'dark'] as const)(
  'weak eyes can read each text on what it stands on, %s',
  async (name) => {
    const { VelkorTheme } = await import('./theme');
    const theme = VelkorTheme(name, false, 'web');
    const texts = [
      ['accent', ['bg', 'bgUI', 'card', 'raised', 'fill', 'divider', 'notice', 'chosen']],
      ['secondary', ['bg', 'bgUI', 'card', 'raised', 'fill', 'divider', 'notice']],
      ['colorWarning', ['bg', 'bgUI', 'card', 'fill', 'notice']],
      ['green', ['bg', 'bgUI', 'card', 'fill']],
      ['error', ['bg', 'bgUI', 'card', 'fill']],
      ['link', ['bg', 'card']],
      ['whiteFont', ['action']],
    ] as const;
    const pale = texts.flatMap(([ink, grounds]) =>
      grounds.flatMap((ground) => {
        const [low = 0, high = 0] = [light(theme[ink]), light(theme[ground])].toSorted((a, b) => a - b);
        return (high + 0.05) / (low + 0.05) < 4.5 ? `${ink} on ${ground}` : [];
      }),
    );
    expect(pale).toEqual([]);
  },
);
