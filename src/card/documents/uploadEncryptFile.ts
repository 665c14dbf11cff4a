import { type Observable, throwError } from 'rxjs';
import type { PickedPicture } from '@/component/picture/pickPictures';

export interface EncryptedFile {
  /** By which the server knows it. */
  file_key: string;
  file_name: string;
}

/** Keeps a picture of the phone where nobody but its user can read it. */
export const uploadEncryptFile = (_picture: PickedPicture): Observable<EncryptedFile> =>
  throwError(() => new Error('Files can not be kept yet'));
