import { map, type Observable, of, tap } from 'rxjs';
import type { PickedPicture } from '@/component/picture/pickPictures';
import { toRecordOrEmpty } from '@/network/answer/fields';
import { hosts, sendChange } from '@/network/request/requests';

type UploadablePicture = Pick<PickedPicture, 'data'>;

/** Addresses of uploaded pictures, so that repeating a rejected post doesn't upload them again. */
const uploadedUrls = new WeakMap<UploadablePicture, string>();

/** Uploads a picture, which must have been picked with `includeBase64`, and emits its public address. */
export const uploadPicture = (picture: UploadablePicture): Observable<string> => {
  const uploadedUrl = uploadedUrls.get(picture);
  if (uploadedUrl) return of(uploadedUrl);
  return sendChange(`${hosts().kolApiHost}/image`, { image: picture.data }).pipe(
    map((response) => {
      const { url } = toRecordOrEmpty(response);
      if (typeof url !== 'string') throw new TypeError('A picture without an address');
      return url;
    }),
    tap((url) => uploadedUrls.set(picture, url)),
  );
};
