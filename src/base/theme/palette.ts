/** Colours by purpose, for the light and the dark theme. The brand and price changes have their own colours. */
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

export type Palette = Record<keyof typeof colors, string>;

export const createPalette = (isLight: boolean) =>
  Object.fromEntries(
    Object.entries(colors).map(([name, [light, dark]]) => [name, isLight ? light : dark]),
  ) as Palette;
