import { useState } from 'react';
import { requireSignInFor } from '@/account/views/forUsers';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import type { ButtonAction } from '@/component/button/ButtonRow';
import { VButtonType } from '@/component/button/VButton';
import { savePictureToPhotos } from '@/component/picture/savePictureToPhotos';
import { shareOrCopy } from '@/component/toast/shareOrCopy';
import { toast } from '@/component/toast/toast';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { canSharePictures, sharePicture } from '@/platform/otherApps/sharePicture';
import { pictureData } from '@/platform/picture/pictureData';

/** Opens the post editor with the picture. */
const openPostEditor = async (path: string) => {
  const data = await pictureData(path);
  // Base64 encodes three bytes in four characters.
  const size = Math.floor(data.length * 0.75);
  navigate('ContentPostPage', { picture: { path, filename: 'poster.jpg', size, data } });
};

interface Options {
  /** Renders the poster, and returns the address of the picture. */
  picture: () => Promise<string>;
  /** The content as text. Undefined if it contains hidden amounts. */
  text?: string;
  /** Adds a button that opens the post editor with the picture. */
  canBePosted?: boolean;
  /** Type for analytics. Undefined if sharing isn't counted. */
  analyticsType?: string;
  /** Closes the poster. Only called after the post editor has opened. */
  onDone: () => void;
}

/** Buttons to share a poster: as text, as a post, by saving the picture, or with another app. */
export const useShareActions = ({
  picture,
  text,
  canBePosted,
  analyticsType,
  onDone,
}: Options): ButtonAction[] => {
  const st = useStr();
  const reportShare = () =>
    analyticsType && getTradeDependencyInstance().report('poster_share', { type: analyticsType });
  const [isBusy, setBusy] = useState(false);
  /** Passes the picture to an app or the device. `isSaved`: it was saved to the photos or files, which a toast confirms. */
  const send = async (
    handOver: (address: string) => Promise<{ isSaved: boolean }>,
    failureText = st('toast_share_failed'),
  ) => {
    setBusy(true);
    try {
      const { isSaved } = await handOver(await picture());
      reportShare();
      if (isSaved) toast(st('share_save_image_successfully'));
    } catch {
      toast(failureText);
    } finally {
      setBusy(false);
    }
  };
  const post = async (address: string) => {
    await openPostEditor(address);
    onDone();
    return { isSaved: false };
  };
  const shareText = (content: string) => {
    reportShare();
    void shareOrCopy(content);
  };
  const save = {
    text: st('word_save'),
    onPress: () => void send(savePictureToPhotos, st('share_save_failed')),
  };
  const secondary = { type: VButtonType.default };
  // The last button is the primary one. It also shows the progress of the others.
  return [
    ...(text === undefined
      ? []
      : [{ ...secondary, text: st('share_as_text'), onPress: () => shareText(text) }]),
    ...(canBePosted
      ? [
          {
            ...secondary,
            text: st('share_post'),
            disabled: isBusy,
            onPress: requireSignInFor('community_sign_in')(() => send(post)),
          },
        ]
      : []),
    ...(canSharePictures()
      ? [
          { ...secondary, ...save, disabled: isBusy },
          { text: st('common_share'), loading: isBusy, onPress: () => void send(sharePicture) },
        ]
      : [{ ...save, loading: isBusy }]),
  ];
};
