import { $st } from '@/base/texts/translate';
import { savePicture } from '@/platform/picture/savePicture';
import { leadToSettings } from './leadToSettings';

/** Saves a picture to the user's photos. If access is denied, explains how to permit it. */
export const keepPicture = async (address: string): Promise<{ isSaved: boolean }> => {
  const isSaved = await savePicture(address);
  if (!isSaved) leadToSettings($st('pick_image_no_photos'));
  return { isSaved };
};
