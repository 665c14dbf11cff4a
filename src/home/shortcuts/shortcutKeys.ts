/** Two keys that are no text's id. The servers know them, so they stay as they are. */
export const SNAR_LOW = 'snar_low';
export const STRAITSX_PAY_CARD = 'straitsx_pay_card';

/** The home page has eight places, and the last one leads to all shortcuts. */
export const mostShortcuts = 7;

/** For whoever has never chosen any. Not every edition has them all: the first ones that are offered count. */
export const usualShortcuts: readonly string[] = [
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

/** Shown to everybody, until they save a choice without them. */
export const forcedShortcuts: readonly string[] = [SNAR_LOW];

/** What the home page has place for: the user's own shortcuts, and behind them those that are put forward. */
export const shownShortcuts = (
  own: readonly string[],
  forced: readonly string[],
  offered: ReadonlySet<string>,
): string[] => {
  const chosen = [...new Set(own)].filter((key) => offered.has(key));
  const added = forced.filter((key) => offered.has(key) && !chosen.slice(0, mostShortcuts).includes(key));
  return [...chosen.slice(0, mostShortcuts - added.length), ...added];
};
