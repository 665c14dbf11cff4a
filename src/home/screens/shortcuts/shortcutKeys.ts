// Shortcuts are stored by these keys, also on the servers, so don't change them. Most are text ids. These two aren't.

/** Opens the page of meme coins. */
export const SNAR_LOW = 'snar_low';
/** Opens the page of payment cards. */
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
export const promotedShortcuts: readonly string[] = [SNAR_LOW];

/** Shortcuts on the home page: the user's own, followed by the promoted ones, which replace the last of them if necessary. */
export const selectVisibleShortcuts = (
  savedKeys: readonly string[],
  promotedKeys: readonly string[],
  availableKeys: ReadonlySet<string>,
): string[] => {
  const ownKeys = [...new Set(savedKeys)].filter((key) => availableKeys.has(key));
  const addedKeys = promotedKeys.filter(
    (key) => availableKeys.has(key) && !ownKeys.slice(0, maxShortcuts).includes(key),
  );
  return [...ownKeys.slice(0, maxShortcuts - addedKeys.length), ...addedKeys];
};
