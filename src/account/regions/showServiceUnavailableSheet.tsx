import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';

/** Error code if the account's services reject the user's region. */
export const regionRejected = -109916;

/** Explains that the exchange isn't available in the user's region. */
export const showServiceUnavailableSheet = () =>
  appSheet.push({
    content: lazySheet(() => import('@/account/views/ServiceUnavailableSheet'), {
      onClose: () => appSheet.dismiss(),
    }),
  });
