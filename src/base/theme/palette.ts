/** Colours by purpose, for the light and the dark theme. `theme.ts` adds the colours of the brand and of price changes. */
const colors = {
  /** Text and icons. */
  accent: ['#292C33', '#FFFFFF'],
  /** Text that is slightly weaker than `accent`. */
  accentSub: ['#393C43', '#DBDEE6'],
  /** Secondary text. */
  secondary: ['#686C77', '#9AA0AA'],
  /** Hints, and disabled controls. */
  secondarySub: ['#AEB2BD', '#5C6068'],
  /** Text and icons on coloured backgrounds. */
  whiteFont: ['#FFFFFF', '#FFFFFF'],
  /** Background of pages. */
  bg: ['#FFFFFF', '#121317'],
  /** Background of pages that consist of cards. */
  bgUI: ['#F8F9FB', '#0C0D0F'],
  /** Boxes on a page. `bgInfo` is the lighter variant, with a difference only in light mode. */
  bgSub: ['#F2F4F7', '#17191C'],
  bgInfo: ['#F8F9FB', '#17191C'],
  /** Background beside the app in wide windows, and its border. Keep them equal to those in `index.html`. */
  ground: ['#EDF0F4', '#0A0B0D'],
  groundLine: ['#DFE3EA', '#1F2125'],
  /** Cards and sheets. */
  card: ['#FFFFFF', '#17191C'],
  /** Buttons and other elements on cards. */
  raised: ['#FFFFFF', '#26282C'],
  /** Fields and secondary buttons. */
  fill: ['#F2F4F7', '#26282C'],
  /** Lines between elements. */
  divider: ['#EDEFF5', '#26282C'],
  /** Borders. */
  frame: ['#DBDEE6', '#393C43'],
  /** Borders of fields, checkboxes and switches, with enough contrast for accessibility. */
  outline: ['#868B96', '#737883'],
  /** Background in a light tone of the brand colour, for highlighted content. */
  primaryL1: ['#FFF1EA', '#2F1C13'],
  /** Success, errors and warnings. For prices use `increase` and `decrease`, whose colours the user can swap. */
  green: ['#0A7853', '#2DBE8B'],
  error: ['#C42A34', '#F0616B'],
  colorWarning: ['#B45309', '#F5A524'],
  pureColorReverse: ['#000000', '#FFFFFF'],
  /** Text on a background in `accent`. */
  onAccent: ['#FFFFFF', '#000000'],
  /** Background of white text. */
  night: ['#292C33', '#26282C'],
  /** The bubble above the handle of a slider. */
  bubble: ['#292C33', '#393C43'],
  /** The selected option, on `fill`. */
  chosen: ['#FFFFFF', '#5C6068'],
  /** Background of important notices. */
  notice: ['#FFF4DF', '#26282C'],
} as const satisfies Record<string, [light: string, dark: string]>;

// The names below are a fixed part of the theme, so `createPalette` also returns them. No view uses them: the type `Palette` only
// has the names above.

const others = {
  colorText6: ['#AEB2BD', '#9AA0AA'],
  windowBackground: ['#F8F9FB', '#000000'],
  dialogTitleBackground: ['#F8F9FB', '#26282C'],
  c_6E727D_2: ['#6E727D', '#AEB2BD'],
  c_FF7028_1: ['#FF7028', '#FF7028'],
  c_FF7028_2: ['#FF7028', '#FF8A4F'],
  c_FFEBE0_1: ['#FFEBE0', '#2F1C13'],
} as const satisfies Record<string, [light: string, dark: string]>;

/** Named after their values: light, then dark. */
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

type PairToken = (typeof pairTokens)[number];

/** Other names of the colours above. */
const aliases = {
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
} as const satisfies Record<string, keyof typeof colors | keyof typeof others | PairToken>;

export type Palette = Record<keyof typeof colors, string>;

export const createPalette = (isLight: boolean) => {
  const palette = Object.fromEntries([
    ...Object.entries({ ...colors, ...others }).map(([name, pair]) => [name, pair[isLight ? 0 : 1]]),
    ...pairTokens.map((token) => [token, `#${token.split('_')[isLight ? 1 : 2]}`]),
  ]);
  const named = Object.entries(aliases).map(([name, color]) => [name, palette[color]]);
  return { ...palette, ...Object.fromEntries(named) } as Palette;
};
