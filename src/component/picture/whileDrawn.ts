import { $st } from '@/base/texts/translate';
import { ProgressHud } from '@/component/progress/ProgressHud';

/** Large photos take a moment: without a sign their user would choose them again. */
export const whileDrawn = async <Picture>(pictures: readonly Promise<Picture>[]): Promise<Picture[]> => {
  if (!pictures.length) return [];
  ProgressHud.showWithStatus($st('common_loading'));
  try {
    return await Promise.all(pictures);
  } finally {
    ProgressHud.dismiss();
  }
};
