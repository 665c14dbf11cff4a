import { openLazySheet } from '@/component/sheet/openLazySheet';

/** Has the user call a wallet as they like. */
export const openRenameSheet = (wallet: { wallet_address: string; name: string }) =>
  openLazySheet(() => import('./RenameSheet'), wallet, 280);
