import { named } from '@/network/named';

/** The levels of a user's membership: "vip0" is that of a user without one, "mm" that of a market maker. */
export const MembershipInfo = named(
  'none',
  'vip',
  'vip0',
  'vip1',
  'vip2',
  'vip3',
  'vip4',
  'vip5',
  'vip6',
  'vip7',
  'vip8',
  'vip9',
  'vip10',
  'svip',
  'mm',
);
export type MembershipInfo = keyof typeof MembershipInfo;
