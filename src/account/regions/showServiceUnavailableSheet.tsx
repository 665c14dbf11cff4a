import type { AppSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';

/** Tells a user that the exchange is not offered where they are. */
export const showServiceUnavailableSheet = (sheet: AppSheet) =>
  sheet.push({
    content: lazySheet(() => import('../views/ServiceUnavailableSheet'), { onClose: () => sheet.dismiss() }),
    snapPoints: [350],
  });
