import { isShareCancelled } from '@/platform/connection/isShareCancelled.web';
import { savePicture } from '@/platform/picture/savePicture.web';

const fileOf = (address: string): File => {
  const bytes = Uint8Array.from(atob(address.split(',')[1] ?? ''), (letter) => letter.charCodeAt(0));
  return new File([bytes], 'velkor.jpg', { type: 'image/jpeg' });
};

const canShareData = (shared: ShareData) =>
  typeof navigator.canShare === 'function' && navigator.canShare(shared);

export const canSharePictures = () =>
  canShareData({ files: [new File([], 'velkor.jpg', { type: 'image/jpeg' })] });

/** Shares a picture if the browser supports it, which requires a recent tap. Saves it otherwise. */
export const sharePicture = async (address: string): Promise<{ isSaved: boolean }> => {
  const shared = { files: [fileOf(address)] };
  if (canShareData(shared)) {
    try {
      await navigator.share(shared);
      return { isSaved: false };
    } catch (error) {
      if (isShareCancelled(error)) return { isSaved: false };
    }
  }
  await savePicture(address);
  return { isSaved: true };
};
