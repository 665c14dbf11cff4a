import { map, type Observable, of, tap } from 'rxjs';
import type { PickedPicture } from '@/component/picture/pickPictures';
import { dataOf } from '@/network/answer/fields';
import { hosts, sendChange } from '@/network/request/ask';

type Sendable = Pick<PickedPicture, 'data'>;

/** A post that is refused keeps its pictures: the next try need not send them again. */
const sent = new WeakMap<Sendable, string>();

/** The address under which others find a picture, from when it was sent. */
export const uploadPicture = (picture: Sendable): Observable<string> => {
  const known = sent.get(picture);
  if (known) return of(known);
  return sendChange(`${hosts().kolApiHost}/image`, { image: picture.data }).pipe(
    map((answer) => {
      const { url } = dataOf(answer);
      if (typeof url !== 'string') throw new TypeError('A picture without an address');
      return url;
    }),
    tap((url) => sent.set(picture, url)),
  );
};
