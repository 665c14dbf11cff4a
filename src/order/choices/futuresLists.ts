import { named } from '@/network/named';

/** The lists below the form, by the names under which they are stored and opened. */
export const CustomListSourceType = named(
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

/** Those of open orders, in their order. */
export const DELEGATE_LIST_SOURCE_TYPES = ['orders', 'triggers', 'tp_sl', 'track', 'trends'] as const;
export type DelegateListType = (typeof DELEGATE_LIST_SOURCE_TYPES)[number];
