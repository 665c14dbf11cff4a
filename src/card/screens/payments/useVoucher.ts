import { useEffect, useEffectEvent, useState } from 'react';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { changeCard } from '@/card/changeCard';
import { voucherOf } from '@/card/changes';
import { cacheDecryptedFileDataUrl, decryptedFileDataUrl } from '@/card/documents/decryptedFiles';
import { downloadEncryptFile } from '@/card/documents/downloadEncryptFile';
import { uploadEncryptFile } from '@/card/documents/uploadEncryptFile';
import type { CardPayment } from '@/card/paymentTerms';
import { NothingSentError } from '@/change/NothingSentError';
import { reportOutcome } from '@/change/reportOutcome';
import { addPictures } from '@/component/picture/addPictures';
import type { PickedPicture } from '@/component/picture/pickPictures';
import { toast } from '@/component/toast/toast';
import { errorCodeOf } from '@/network/request/errorCodeOf';

// Users can add receipts to a card payment: photos, and a note that says what it was for. The server calls them vouchers.

/** Maximum number of photos. */
export const MAX_UPLOAD_COUNT = 3;
const maxBytes = 10 * 1024 * 1024;
/** In pixels. */
const longestSide = 3000;
const downloadTimeout = 30_000;

/** A photo of a receipt. */
export interface VoucherImage {
  id: number;
  name: string;
  /** Data URL, or the path of a picture that was added here. Empty while downloading. */
  dataUrl: string;
  /** Id of the file on the server. Empty while uploading. */
  file_key: string;
  downloadFailed: boolean;
}

const errorTextIds: Record<string, PlainMessageId | undefined> = {
  511010: 'err_toast_trade_not_exist',
  511018: 'err_toast_paycard_type_wrong',
  511019: 'err_toast_paycard_operate_auth',
  511020: 'err_toast_trade_not_success',
};
const errorTextIdOf = (error: unknown): PlainMessageId =>
  errorTextIds[errorCodeOf(error)] ?? 'copy_post_upload_error';

let lastId = 0;
const nextId = () => {
  lastId += 1;
  return lastId;
};

const keysOf = (images: readonly Pick<VoucherImage, 'file_key'>[]) =>
  images.map(({ file_key }) => file_key).join();

/** State of a payment's receipts while the user edits them. Photos are uploaded at once, and added to the payment by `save`. */
export const useVoucher = (payment: CardPayment) => {
  const st = useStr();
  const [images, setImages] = useState<readonly VoucherImage[]>(() =>
    payment.reimb_voucher_file.map(({ file_key, file_name }) => ({
      id: nextId(),
      name: file_name,
      dataUrl: decryptedFileDataUrl(file_key) ?? '',
      file_key,
      downloadFailed: false,
    })),
  );
  const [remark, setRemark] = useState(payment.reimb_voucher_remark);

  /** Updates a picture. Does nothing if the user has removed it. */
  const update = (id: number, change: Partial<VoucherImage>) =>
    setImages((current) => current.map((image) => (image.id === id ? { ...image, ...change } : image)));
  const remove = (id: number) => setImages((current) => current.filter((image) => image.id !== id));

  const downloadImage = ({ id, file_key }: VoucherImage) => {
    update(id, { dataUrl: '', downloadFailed: false });
    downloadEncryptFile(file_key, downloadTimeout).then(
      ({ base64, detectedMimeType }) => {
        const dataUrl = `data:${detectedMimeType};base64,${base64}`;
        cacheDecryptedFileDataUrl(file_key, dataUrl);
        update(id, { dataUrl });
      },
      () => update(id, { downloadFailed: true }),
    );
  };
  const downloadStored = useEffectEvent(() =>
    images.filter(({ dataUrl }) => !dataUrl).forEach(downloadImage),
  );
  useEffect(() => downloadStored(), []);

  const upload = (picture: PickedPicture) => {
    const id = nextId();
    const image = { id, name: picture.filename, dataUrl: picture.path, file_key: '', downloadFailed: false };
    setImages((current) => [...current, image]);
    uploadEncryptFile(picture).subscribe({
      next: ({ file_key }) => update(id, { file_key }),
      error: () => {
        remove(id);
        toast(st('copy_post_upload_error'));
      },
    });
  };
  /** Number of pictures that can still be added. */
  const remainingCount = MAX_UPLOAD_COUNT - images.length;
  const add = () =>
    addPictures(
      // `keepsTaken` also saves a picture taken here to the user's photos.
      {
        multiple: remainingCount > 1,
        maxFiles: remainingCount,
        longestSide,
        compressImageQuality: 0.6,
        keepsTaken: true,
      },
      st,
      (pictures) => {
        if (pictures.some(({ size }) => size > maxBytes)) toast(st('invoice_upload_max_size'));
        else pictures.forEach(upload);
      },
    );

  const isUploading = images.some(({ file_key }) => !file_key);
  const isChanged =
    remark.trim() !== payment.reimb_voucher_remark || keysOf(images) !== keysOf(payment.reimb_voucher_file);
  /** Saves the receipts. Resolves to whether the server has confirmed it. Don't call it while `isUploading` is true. */
  const save = async () => {
    const { status } = await changeCard(
      'setVoucher',
      {
        payment: { id: payment.id, issuer: payment.issuer },
        remark: remark.trim(),
        files: images.map(({ file_key, name }) => ({ file_key, file_name: name })),
        // What the form displayed at first. Nothing is saved if another device has changed the receipts since.
        displayed: voucherOf(payment),
      },
      {
        onOutcome: (outcome) => {
          // A `NothingSentError` has its own message, which `reportOutcome` shows.
          if (outcome.status === 'rejected' && !(outcome.error instanceof NothingSentError))
            return toast(st(errorTextIdOf(outcome.error)), 3000);
          // Despite its id, this text is general: "Saved".
          return reportOutcome(st('account_avatar_change_success'))(outcome);
        },
      },
    );
    return status === 'accepted';
  };
  return {
    images,
    remark,
    setRemark,
    remainingCount,
    add,
    remove,
    downloadImage,
    isUploading,
    isChanged,
    save,
  };
};
