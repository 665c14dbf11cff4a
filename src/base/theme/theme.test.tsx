/*
 * Tests how the theme is restored from stored settings, changed and stored again, and whether
 * styles and colours fit it. `start` imitates a start of the app with fresh modules, while stored
 * settings remain, so a second call within a test acts as a restart. The storage is emptied before
 * each test, and the system theme is fixed to dark. The contrast test needs no start, as it
 * creates its themes directly.
 */
import { Appearance } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { LocalStorage } from '@/base/store/LocalStorage';
import { keyValueStore } from '@/platform/store/keyValueStore';
import type { Theme } from './theme';

/** Starts the app with the stored settings. */
const start = async () => {
  // Without this, the imports below would return the modules of the previous start, with the theme
  // still in memory, and a restart would prove nothing about the storage.
  vi.resetModules();
  const theme = await import('./themeSlice');
  theme.initThemeData();
  // Imported after the reset as well, so that `dispatch` belongs to the same store as the new
  // `themeSlice`.
  const { dispatch } = await import('@/base/store/store');
  return { ...theme, reverseTicker: (reversed: boolean) => dispatch(theme.REVERSE_TICKER, reversed) };
};
/** Theme, colour mode, and whether the colours of rising and falling prices are swapped. */
const settingsOf = ({ name, colorMode, reversed }: Theme) => [name, colorMode, reversed];

beforeEach(() => {
  vi.spyOn(Appearance, 'getColorScheme').mockReturnValue('dark');
  for (const key of keyValueStore.keys()) keyValueStore.remove(key);
});

// The system is dark, and followed by default. If that is turned off, the theme is light unless another one is stored. Classic
// colours are swapped by default, so that rising prices are green.
test.each([
  ['no settings', {}, ['dark', 'classic', true]],
  ['light', { KEY_SETTING_THEME_FOLLOW_SYSTEM: 'false' }, ['light', 'classic', true]],
  ['a light theme but the system followed', { KEY_SETTING_THEME_NAME: 'light' }, ['dark', 'classic', true]],
  [
    'the modern colours, swapped',
    { KEY_SETTING_THEME_COLOR_MODE: 'modern', KEY_SETTING_THEME_MODERN_REVERSED: 'true' },
    ['dark', 'modern', true],
  ],
  [
    'invalid settings',
    { KEY_SETTING_THEME_COLOR_MODE: 'x', KEY_SETTING_THEME_NAME: 'y' },
    ['dark', 'classic', true],
  ],
])('with %s stored, starts as %o', async (_, stored, settings) => {
  // Must happen before `start`, which reads the settings once while restoring the theme.
  for (const [key, value] of Object.entries(stored)) LocalStorage.set(key, value);
  // In the case of modern colours, `true` can only come from the storage, as that mode isn't
  // swapped by default. An unknown mode such as `x` falls back to the default one.
  expect(settingsOf((await start()).themeSlice.read())).toEqual(settings);
});

test('applies each setting immediately, and after a restart', async () => {
  const first = await start();
  // Otherwise the restart would follow the system again and be dark, whatever theme was stored.
  first.setThemeFollowSystem(false);
  first.changeTheme('light');
  // `false`: the colours of rising and falling prices aren't swapped. `reverseTicker` then swaps them.
  first.changeColorMode('modern', false);
  // Stored under the key of the modern mode, which is the one that the restart reads.
  first.reverseTicker(true);
  const chosen = settingsOf(first.themeSlice.read());
  expect(chosen).toEqual(['light', 'modern', true]);
  expect(settingsOf((await start()).themeSlice.read())).toEqual(chosen);
});

test('keeps the selected theme even if it equals the current system theme', async () => {
  const { setThemeFollowSystem, changeTheme } = await start();
  setThemeFollowSystem(false);
  // Changes nothing, as the theme is dark already, so no change is stored here. The name was
  // stored when following was turned off; without that, the restart would fall back to light.
  changeTheme('dark');
  expect((await start()).themeSlice.read().name).toBe('dark');
});

test('swaps the colours of rising and falling prices, and ignores changes without effect', async () => {
  const { changeTheme, reverseTicker, themeSlice } = await start();
  const before = themeSlice.read();
  changeTheme('dark');
  // `toBe` compares identity: an equal but new object would fail, as it would make views render
  // again.
  expect(themeSlice.read()).toBe(before);
  // The start has swapped classic colours, so `false` is the actual change: `increase` goes from
  // `#2DBE8B` to `#F0616B`.
  reverseTicker(false);
  const { increase, decrease } = themeSlice.read();
  expect([increase, decrease]).toEqual([before.decrease, before.increase]);
});

test('styles follow the height of the system bars', async () => {
  const { themeSlice } = await start();
  const { createStyles } = await import('./styles');
  const { Constants, updateSafeArea: setEdges } = await import('@/platform/build/constants');
  const styles = createStyles(() => ({ foot: { paddingBottom: Constants.bottomOffset } }));
  // Passes the same theme each time. The second result can thus only differ if `createStyles`
  // drops its stored styles when the height changes.
  const room = () => styles(themeSlice.read()).foot.paddingBottom;
  // The minimum padding, as there is no system bar yet.
  expect(room()).toBe(16);
  setEdges({ top: 24, bottom: 48 });
  expect(room()).toBe(48);
  setEdges({ top: 0, bottom: 0 });
});

/**
 * Relative luminance of a colour written as `#RRGGBB`, from 0 for black to 1 for white. Further
 * digits, such as those for opacity, would be ignored.
 */
const luminanceOf = (hex: string) => {
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((place) => {
    const share = Number.parseInt(hex.slice(place, place + 2), 16) / 255;
    // Converts the sRGB value to linear light, as the weights below only apply to that.
    return share <= 0.040_45 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
};

test.each(['light', 'dark'] as const)(
  'texts have enough contrast to their background in %s mode',
  async (name) => {
    const { VelkorTheme } = await import('./theme');
    // `false`: the colours of rising and falling prices aren't swapped.
    const theme = VelkorTheme(name, false, 'web');
    // Only these pairs are checked, so a new combination of text and background needs an entry
    // here.
    const texts = [
      ['accent', ['bg', 'bgUI', 'card', 'raised', 'fill', 'divider', 'notice', 'chosen']],
      ['secondary', ['bg', 'bgUI', 'card', 'raised', 'fill', 'divider', 'notice']],
      ['colorWarning', ['bg', 'bgUI', 'card', 'fill', 'notice']],
      ['green', ['bg', 'bgUI', 'card', 'fill']],
      ['error', ['bg', 'bgUI', 'card', 'fill']],
      ['link', ['bg', 'card']],
      ['whiteFont', ['action']],
    ] as const;
    // Pairs with enough contrast yield an empty array, which `flatMap` drops. What remains are the
    // names of all failing pairs, so one run reports them together.
    const insufficient = texts.flatMap(([text, backgrounds]) =>
      backgrounds.flatMap((background) => {
        // Sorted because text is darker than its background in one mode and lighter in the other,
        // while the ratio needs the lighter colour on top. Black on white gives 1.05 / 0.05 = 21,
        // equal colours give 1.
        const [low = 0, high = 0] = [luminanceOf(theme[text]), luminanceOf(theme[background])].toSorted(
          (a, b) => a - b,
        );
        // The minimum of the accessibility guidelines.
        return (high + 0.05) / (low + 0.05) < 4.5 ? `${text} on ${background}` : [];
      }),
    );
    expect(insufficient).toEqual([]);
  },
);
