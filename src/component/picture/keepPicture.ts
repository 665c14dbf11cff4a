import { $st } from '@/base/texts/translate';
import { savePicture } from '@/platform/picture/savePicture';
import { leadToSettings } from './leadToSettings';

/** Puts a picture among the user's photos. Where the phone refuses, the user learns how to allow it. */
export const keepPicture = async (address: string): Promise<{ isSaved: boolean }> => {
  const isSaved = await savePicture(address);
  if (!isSaved) leadToSettings($st('pick_image_no_photos'));
  return { isSaved };
};
