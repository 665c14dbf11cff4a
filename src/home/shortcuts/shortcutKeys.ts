/** Keys that are not text ids. The servers store them, so don't change them. */
export const SNAR_LOW = 'snar_low';
export const STRAITSX_PAY_CARD = 'straitsx_pay_card';

/** The home page has eight cells; the last one opens all shortcuts. */
export const maxShortcuts = 7;

/** Default shortcuts. Longer than the home page needs, as some editions lack a few of them. */
export const defaultShortcuts: readonly string[] = [
  'balance_deposit_title',
  'buy_coin',
  'fund_nav_transfer_both',
  'trade_bot_spot_grid_title',
  'futures_grid',
  'finance_deposit',
  SNAR_LOW,
  'balance_withdraw_title',
  'home_quick_features_aip',
];

/** Promoted shortcuts: shown to all users until they save a selection without them. */
export const forcedShortcuts: readonly string[] = [SNAR_LOW];

/** Shortcuts on the home page: the user's own, followed by the promoted ones, which replace the last of them if necessary. */
export const selectVisibleShortcuts = (
  own: readonly string[],
  forced: readonly string[],
  offered: ReadonlySet<string>,
): string[] => {
  const chosen = [...new Set(own)].filter((key) => offered.has(key));
  const added = forced.filter((key) => offered.has(key) && !chosen.slice(0, maxShortcuts).includes(key));
  return [...chosen.slice(0, maxShortcuts - added.length), ...added];
};
