import { isShareCancelled } from '@/platform/connection/isShareCancelled.web';
import { savePicture } from '@/platform/picture/savePicture.web';

const fileOf = (dataUrl: string): File => {
  const bytes = Uint8Array.from(atob(dataUrl.split(',')[1] ?? ''), (letter) => letter.charCodeAt(0));
  return new File([bytes], 'velkor.jpg', { type: 'image/jpeg' });
};

const canShareData = (shared: ShareData) =>
  typeof navigator.canShare === 'function' && navigator.canShare(shared);

export const canSharePictures = () =>
  canShareData({ files: [new File([], 'velkor.jpg', { type: 'image/jpeg' })] });

/** Shares a picture, given as a data URL, if the browser supports it, which requires a recent tap. Saves it otherwise. */
export const sharePicture = async (dataUrl: string): Promise<{ isSaved: boolean }> => {
  const shared = { files: [fileOf(dataUrl)] };
  if (canShareData(shared)) {
    try {
      await navigator.share(shared);
      return { isSaved: false };
    } catch (error) {
      if (isShareCancelled(error)) return { isSaved: false };
    }
  }
  await savePicture(dataUrl);
  return { isSaved: true };
};
