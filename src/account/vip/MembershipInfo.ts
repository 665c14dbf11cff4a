import { stringEnum } from '@/network/stringEnum';

/** Membership levels. Accounts have "vip0" (the default) to "vip10", or "mm" (a market maker), but never the others. */
export const MembershipInfo = stringEnum(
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
