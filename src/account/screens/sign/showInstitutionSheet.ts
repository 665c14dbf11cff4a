/*
 * Reports the tap before it opens a sheet at 80% height, whose content is imported on demand and
 * whose closing dismisses the whole stack.
 */
import type { AppSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import { report } from '@/network/report/analytics';

/** Tells a company how it gets an account. */
export const showInstitutionSheet = (sheet: AppSheet) => {
  report('new_sign_up_click', { click_btn: 'Institution' });
  sheet.push({
    snapPoints: ['80%'],
    content: lazySheet(() => import('./InstitutionSheet'), { onClose: sheet.dismissAll }),
  });
};
