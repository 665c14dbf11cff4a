/** Each name tells both colours: the first in the light theme, the second in the dark one. */
const pairTokens = [
  'c_000000_FFFFFF',
  'c_292C33_26282C',
  'c_292C33_FFFFFF',
  'c_393C43_5C6068',
  'c_6E727D_5C6068',
  'c_6E727D_9AA0AA',
  'c_AEB2BD_5C6068',
  'c_AEB2BD_9AA0AA',
  'c_AEB2BD_FFFFFF',
  'c_DBDEE6_26282C',
  'c_DBDEE6_393C43',
  'c_EDEFF5_26282C',
  'c_F2F4F7_000000',
  'c_F2F4F7_121317',
  'c_F2F4F7_17191C',
  'c_F2F4F7_26282C',
  'c_F2F4F7_393C43',
  'c_F8F9FB_000000',
  'c_F8F9FB_121317',
  'c_F8F9FB_17191C',
  'c_F8F9FB_26282C',
  'c_FF7028_FFFFFF',
  'c_FFE2D4_FF7028',
  'c_FFEBE0_26282C',
  'c_FFF1EA_26282C',
  'c_FFF1EA_2F1C13',
  'c_FFF1EA_393C43',
  'c_FFF4DF_26282C',
  'c_FFFFFF_000000',
  'c_FFFFFF_0C0D0F',
  'c_FFFFFF_121317',
  'c_FFFFFF_17191C',
  'c_FFFFFF_26282C',
  'c_FFFFFF_2F1C13',
  'c_FFFFFF_5C6068',
] as const;

/**
 * The keys are taken from the list, so a token added there is typed and computed without further
 * changes.
 */
export type PairColors = Record<(typeof pairTokens)[number], string>;

/**
 * Splitting `c_292C33_FFFFFF` at the underscores gives `c`, `292C33` and `FFFFFF`. Index 1 makes
 * `#292C33` for the light theme, index 2 `#FFFFFF` for the dark one. A token therefore needs
 * exactly this form, with the light colour first.
 */
export const pairColors = (isLight: boolean) =>
  Object.fromEntries(
    pairTokens.map((token) => [token, `#${token.split('_')[isLight ? 1 : 2]}`]),
  ) as PairColors;
