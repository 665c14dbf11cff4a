import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';

/** With this code the account's services refuse users for where they are. */
export const regionRefused = -109916;

/** Tells a user that the exchange is not offered where they are. */
export const showServiceUnavailableSheet = () =>
  appSheet.push({
    content: lazySheet(() => import('@/account/views/ServiceUnavailableSheet'), {
      onClose: () => appSheet.dismiss(),
    }),
    snapPoints: [350],
  });
