import { $st } from '@/base/texts/translate';
import { savePicture } from '@/platform/picture/savePicture';
import { offerAppSettings } from './offerAppSettings';

/** Saves a picture to the user's photos. If access is denied, explains how to permit it. */
export const savePictureToPhotos = async (address: string): Promise<{ isSaved: boolean }> => {
  const isSaved = await savePicture(address);
  if (!isSaved) offerAppSettings($st('pick_image_no_photos'));
  return { isSaved };
};
