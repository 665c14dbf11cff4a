import { openLazySheet } from '@/component/sheet/openLazySheet';

/** Lets the user give a wallet their own name. */
export const openRenameSheet = (wallet: { wallet_address: string; name: string }) =>
  openLazySheet(() => import('./RenameSheet'), wallet);
