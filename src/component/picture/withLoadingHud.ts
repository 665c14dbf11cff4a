import { $st } from '@/base/texts/translate';
import { ProgressHud } from '@/component/progress/ProgressHud';

/** Shows a progress indicator while pictures are processed, as users would otherwise select them again. */
export const withLoadingHud = async <Picture>(pictures: readonly Promise<Picture>[]): Promise<Picture[]> => {
  if (!pictures.length) return [];
  ProgressHud.showWithStatus($st('common_loading'));
  try {
    return await Promise.all(pictures);
  } finally {
    ProgressHud.dismiss();
  }
};
