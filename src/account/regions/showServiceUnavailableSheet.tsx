import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';

/** Tells a user that the exchange is not offered where they are. */
export const showServiceUnavailableSheet = () =>
  appSheet.push({
    content: lazySheet(() => import('@/account/views/ServiceUnavailableSheet'), {
      onClose: () => appSheet.dismiss(),
    }),
    snapPoints: [350],
  });
