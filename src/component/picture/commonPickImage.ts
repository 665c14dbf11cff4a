import { defer, map, mergeMap, type Observable } from 'rxjs';
import type { Translate } from '@/base/texts/translate';
import { type PickedPicture, type PickOptions, pickPictures } from './pickPictures';

/**
 * Lets the user select pictures. Emits one picture, or a list with `multiple`, or an error text if there are too many. Completes
 * without a value if the user cancels.
 */
export const commonPickImage = (
  options: PickOptions,
  str: Translate,
): Observable<PickedPicture | PickedPicture[] | string> => {
  const { multiple = false, maxFiles = Number.POSITIVE_INFINITY } = options;
  return defer(() => pickPictures({ canTake: true, ...options })).pipe(
    mergeMap((pictures) => (pictures.length ? [pictures] : [])),
    map((pictures) => {
      if (!multiple) return pictures[0]!;
      return pictures.length > maxFiles ? str('pick_image_too_many', { count: maxFiles }) : pictures;
    }),
  );
};

/** Describes a failed selection. */
export const parsePickImageError = (str: Translate, error: unknown): string =>
  typeof error === 'string' && error ? error : str('pick_image_failed');
