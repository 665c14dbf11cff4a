import { map, type Observable, of, tap } from 'rxjs';
import type { PickedPicture } from '@/component/picture/pickPictures';
import type { Data } from '@/trade_api/orders/fields';
import { hosts, sendChange } from '@/trade_api/requests';

type Sendable = Pick<PickedPicture, 'data'>;

/** A post that is refused keeps its pictures: the next try need not send them again. */
const sent = new WeakMap<Sendable, string>();

/** The address under which others find a picture, from when it was sent. */
export const uploadPicture = (picture: Sendable): Observable<string> => {
  const known = sent.get(picture);
  if (known) return of(known);
  return sendChange<Data>(`${hosts().kolApiHost}/image`, { image: picture.data }).pipe(
    map(({ url }) => {
      if (typeof url !== 'string') throw new TypeError('A picture without an address');
      return url;
    }),
    tap((url) => sent.set(picture, url)),
  );
};
