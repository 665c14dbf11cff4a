/*
 * Gives a theme further values under older names, plus some ready-made text styles and layouts.
 * `createLegacyValues` takes the finished colours of one mode and returns only the additions:
 * colours that the palette lacks, aliases that copy another colour, and a few fixed values.
 * `createThemeData` passes the merged colours on to `initStyle`, which adds `style`. All values
 * are plain copies for one mode, so a switch between light and dark needs a newly created theme.
 */
import type { TextStyle, ViewStyle } from 'react-native';
import type { Palette } from './palette';
import type { TickerColors } from './tickerColors';

// Legacy names of colours and styles. They stay in the theme for compatibility, so that a page that was written for an earlier
// palette still finds its colours. New pages use the names in `palette`.

interface CurrentColors extends Palette, TickerColors {
  /**
   * Selects the first or the second colour of each pair below, and also decides `dark` and
   * `warning`.
   */
  isLight: boolean;
  /**
   * Declared here because neither `Palette` nor `TickerColors` contains it. The aliases `primary`
   * and `colorPrimary` point to it, and wouldn't compile without it.
   */
  velkor: string;
}

/** Colours that the current palette lacks, for the light and the dark theme. */
const removedColors = {
  colorText6: ['#AEB2BD', '#9AA0AA'],
  windowBackground: ['#F8F9FB', '#000000'],
  dialogTitleBackground: ['#F8F9FB', '#26282C'],
  c_6E727D_2: ['#6E727D', '#AEB2BD'],
  c_FF7028_1: ['#FF7028', '#FF7028'],
  c_FF7028_2: ['#FF7028', '#FF8A4F'],
  c_FFEBE0_1: ['#FFEBE0', '#2F1C13'],
} as const satisfies Record<string, [light: string, dark: string]>;

/** Also missing in the current palette. The names contain the values: light, then dark. */
const pairTokens = [
  'c_393C43_5C6068',
  'c_6E727D_5C6068',
  'c_AEB2BD_FFFFFF',
  'c_DBDEE6_26282C',
  'c_F2F4F7_000000',
  'c_F2F4F7_121317',
  'c_F2F4F7_393C43',
  'c_F8F9FB_121317',
  'c_FF7028_FFFFFF',
  'c_FFE2D4_FF7028',
  'c_FFEBE0_26282C',
  'c_FFF1EA_26282C',
  'c_FFF1EA_393C43',
  'c_FFFFFF_0C0D0F',
  'c_FFFFFF_2F1C13',
] as const;

/**
 * A union of the exact names, which needs the `as const` above. With plain strings, the check of
 * `aliases` would accept any target, even a misspelt one.
 */
type PairToken = (typeof pairTokens)[number];

/** Legacy names of colours that have another name now. */
const aliases = {
  primary: 'velkor',
  colorPrimary: 'velkor',
  colorIncrease: 'increase',
  colorDecrease: 'decrease',
  kLineIncrease: 'increase',
  kLineDecrease: 'decrease',
  c_000000_FFFFFF: 'pureColorReverse',
  c_292C33_26282C: 'night',
  c_292C33_FFFFFF: 'accent',
  c_6E727D_9AA0AA: 'secondary',
  c_AEB2BD_5C6068: 'secondarySub',
  c_AEB2BD_9AA0AA: 'colorText6',
  c_DBDEE6_393C43: 'frame',
  c_EDEFF5_26282C: 'divider',
  c_F2F4F7_17191C: 'bgSub',
  c_F2F4F7_26282C: 'fill',
  c_F8F9FB_000000: 'windowBackground',
  c_F8F9FB_17191C: 'bgInfo',
  c_F8F9FB_26282C: 'dialogTitleBackground',
  c_FFF1EA_2F1C13: 'primaryL1',
  c_FFF4DF_26282C: 'notice',
  c_FFFFFF_000000: 'onAccent',
  c_FFFFFF_121317: 'bg',
  c_FFFFFF_17191C: 'card',
  c_FFFFFF_26282C: 'raised',
  c_FFFFFF_5C6068: 'chosen',
  dialog: 'card',
  divider1: 'fill',
  separator: 'bgUI',
  red: 'error',
  orderCardBorder: 'divider',
  inputBorderColor: 'frame',
  inputTradeBg: 'fill',
  inputTradeBubbleBg: 'bubble',
  colorAccent: 'accent',
  colorAccent2: 'accentSub',
  colorText: 'secondary',
  colorText3: 'secondarySub',
  colorText4: 'secondary',
  colorText5: 'accentSub',
  colorText7: 'frame',
  colorTextAccent: 'accent',
  colorBackground: 'bg',
  colorBackground2: 'bgInfo',
  colorBackground3: 'fill',
  colorBackground5: 'bgSub',
  colorBackground6: 'raised',
  colorBackground7: 'bgUI',
  colorBackground8: 'divider',
  colorBorder: 'divider',
  colorBorder3: 'frame',
  colorBorder5: 'fill',
  colorBorder10: 'secondarySub',
  colorLoading: 'secondarySub',
  buttonDisabledTextColor: 'secondarySub',
  buttonDisabledBackground: 'divider',
  c_292C33_1: 'accent',
  c_6E727D_1: 'secondary',
  c_AEB2BD_1: 'secondarySub',
  c_DBDEE6_1: 'frame',
  c_DBDEE6_2: 'c_DBDEE6_26282C',
  c_F2F4F7_1: 'bgSub',
  c_F2F4F7_2: 'fill',
  c_F8F9FB_1: 'bgInfo',
  c_F8F9FB_2: 'dialogTitleBackground',
  c_F8F9FB_3: 'bgUI',
  c_FFF1EA_1: 'primaryL1',
  c_FFF1EA_2: 'c_FFF1EA_26282C',
  c_FFFFFF_1: 'bg',
  c_FFFFFF_3: 'card',
  c_FFFFFF_4: 'raised',
  c_FFFFFF_5: 'whiteFont',
} as const satisfies Record<string, keyof CurrentColors | keyof typeof removedColors | PairToken>;

/**
 * Derived from the three tables, so a new entry there appears in the type without a change here.
 */
type LegacyColors = Record<keyof typeof removedColors | PairToken | keyof typeof aliases, string>;

/**
 * Works in two steps, because an alias can point to a removed colour: `c_DBDEE6_2` leads to
 * `c_DBDEE6_26282C`, which is `#DBDEE6` in light mode and `#26282C` in dark mode. The result
 * leaves out `current`, which the caller already has.
 */
const createLegacyColors = (current: CurrentColors) => {
  const { isLight } = current;
  const own = Object.fromEntries([
    ...Object.entries(removedColors).map(([name, [light, dark]]) => [name, isLight ? light : dark]),
    ...pairTokens.map((name) => {
      // `c_393C43_5C6068` splits into `c`, `393C43` and `5C6068`, and the first part is skipped.
      // Names in `pairTokens` must keep this form, as the colour is taken from the name itself.
      const [, light, dark] = name.split('_');
      return [name, `#${isLight ? light : dark}`];
    }),
  ]);
  // The colours in which aliases are looked up. Aliases themselves aren't among them, so an alias
  // can't point to another alias: it would become undefined. The type of `aliases` rules that out.
  const all = { ...current, ...own };
  const named = Object.entries(aliases).map(([name, color]) => [name, all[color]]);
  // The cast is needed because `Object.fromEntries` loses the names. The compiler therefore
  // doesn't check here that each name has a value; that rests on building the object from the same
  // tables as the type.
  return { ...own, ...Object.fromEntries(named) } as LegacyColors;
};

/** `platform`: name of the operating system, such as "android". */
export const createLegacyValues = (current: CurrentColors, platform: string) => ({
  ...createLegacyColors(current),
  dark: !current.isLight,
  warning: current.isLight ? '#f04848' : '#d03939',
  styles: {
    assistantText: {
      fontSize: 18,
      fontWeight: platform === 'android' ? 'bold' : '500',
      color: current.secondarySub,
    } satisfies TextStyle,
  },
});

/** Adds the legacy text styles and layouts to a theme, as `style`. */
export const initStyle = <T extends Pick<Palette, 'secondary' | 'accent' | 'bg'>>(theme: T) => ({
  ...theme,
  style: {
    flex1: { flex: 1 },
    text: { fontSize: 12, color: theme.secondary },
    text12: { fontSize: 12, color: theme.secondary },
    text11: { fontSize: 11, color: theme.secondary },
    textAccent: { fontSize: 15, color: theme.accent },
    settingItem: {
      height: 55,
      flexDirection: 'row',
      alignItems: 'center',
      paddingHorizontal: 20,
      backgroundColor: theme.bg,
    },
  } satisfies Record<string, TextStyle | ViewStyle>,
});
