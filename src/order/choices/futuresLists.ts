import { stringEnum } from '@/network/stringEnum';

/**
 * Lists below the futures form. These names are stored, and used to open a list. `triggers` are orders with a trigger price,
 * `tp_sl` take-profits and stop-losses, `track` trailing stops, `trends` orders at lines drawn in the website's chart. Three
 * names have no list of their own: `vusdPositions` and `completely_isolated` open the positions, `current_orders` the orders.
 */
export const CustomListSourceType = stringEnum(
  'positions',
  'vusdPositions',
  'orders',
  'triggers',
  'tp_sl',
  'track',
  'trends',
  'completely_isolated',
  'current_orders',
);
export type CustomListSourceType = keyof typeof CustomListSourceType;

/** Lists of open orders, in the order of their tabs. */
export const DELEGATE_LIST_SOURCE_TYPES = ['orders', 'triggers', 'tp_sl', 'track', 'trends'] as const;
export type DelegateListType = (typeof DELEGATE_LIST_SOURCE_TYPES)[number];
