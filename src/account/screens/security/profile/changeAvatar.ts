import { EMPTY, finalize, switchMap, tap } from 'rxjs';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { $st } from '@/base/texts/translate';
import { commonPickImage, parsePickImageError } from '@/component/picture/commonPickImage';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { showErrorToast, toast } from '@/component/toast/toast';
import { sendAvatar } from './profileRequests';

/** Pixels. */
const maxSideLength = 512;
const cropOptions = {
  cropping: true,
  compressImageMaxWidth: maxSideLength,
  compressImageMaxHeight: maxSideLength,
  compressImageQuality: 0.8,
  includeBase64: true,
};

const upload = (base64Jpeg: string) => {
  ProgressHud.show();
  return sendAvatar(base64Jpeg).pipe(
    tap({ next: (avatar) => dispatch(AccountAction.refreshInfo, { avatar }), error: showErrorToast }),
    finalize(ProgressHud.dismiss),
  );
};

/** Lets the user select a picture, and uploads it as profile picture. */
export const changeAvatar = () =>
  commonPickImage(cropOptions, $st)
    .pipe(
      tap({ error: (error: unknown) => toast(parsePickImageError($st, error)) }),
      switchMap((pickedImage) => {
        // A text explains why the picture can't be used.
        if (typeof pickedImage === 'string') toast(pickedImage);
        return typeof pickedImage === 'object' && 'data' in pickedImage && pickedImage.data
          ? upload(pickedImage.data)
          : EMPTY;
      }),
    )
    // Errors of both steps were already shown.
    .subscribe({ error: () => undefined });
