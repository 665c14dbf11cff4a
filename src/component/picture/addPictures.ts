import type { Translate } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';
import { commonPickImage, parsePickImageError } from './commonPickImage';
import type { PickedPicture, PickOptions } from './pickPictures';

/** Lets the user add pictures to a form. Reduces them to `longestSide` pixels. Shows errors. */
export const addPictures = (
  { longestSide, ...options }: PickOptions & { longestSide: number },
  str: Translate,
  onPicked: (pictures: PickedPicture[]) => void,
) =>
  commonPickImage(
    {
      includeBase64: true,
      compressImageMaxWidth: longestSide,
      compressImageMaxHeight: longestSide,
      ...options,
    },
    str,
  ).subscribe({
    // A text explains why the pictures can't be used.
    next: (picked) => (typeof picked === 'string' ? toast(picked) : onPicked([picked].flat())),
    error: (error: unknown) => toast(parsePickImageError(str, error)),
  });
