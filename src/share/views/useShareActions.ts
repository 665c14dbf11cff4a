import { useState } from 'react';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { forUsers } from '@/community/views/forUsers';
import { VButtonType } from '@/component/button/VButton';
import { keepPicture } from '@/component/picture/keepPicture';
import type { SheetAction } from '@/component/sheet/SheetFooter';
import { shareOrCopy } from '@/component/toast/shareOrCopy';
import { toast } from '@/component/toast/toast';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { canSharePictures, sharePicture } from '@/platform/otherApps/sharePicture';
import { pictureData } from '@/platform/picture/pictureData';

/** Begins a post with it. */
const write = async (path: string) => {
  const data = await pictureData(path);
  const size = Math.floor(data.length * 0.75);
  navigate('ContentPostPage', { picture: { path, filename: 'poster.jpg', size, data } });
};

interface Options {
  picture: () => Promise<string>;
  /** The same in words, where these may be told. */
  text?: string;
  canBePosted?: boolean;
  countedAs?: string;
  onDone: () => void;
}

/** The buttons by which a poster leaves: in words, as a post, to the phone's pictures, or to another app. */
export const useShareActions = ({
  picture,
  text,
  canBePosted,
  countedAs,
  onDone,
}: Options): SheetAction[] => {
  const st = useStr();
  const count = () => countedAs && getTradeDependencyInstance().report('poster_share', { type: countedAs });
  const [isBusy, setBusy] = useState(false);
  const send = async (way: (address: string) => Promise<{ isSaved: boolean }>) => {
    setBusy(true);
    try {
      const { isSaved } = await way(await picture());
      count();
      if (isSaved) toast(st('share_save_image_successfully'));
    } catch {
      toast(st('toast_share_failed'));
    } finally {
      setBusy(false);
    }
  };
  const post = async (address: string) => {
    await write(address);
    onDone();
    return { isSaved: false };
  };
  const tell = (words: string) => {
    count();
    void shareOrCopy(words);
  };
  const save = { text: st('word_save'), onPress: () => void send(keepPicture) };
  const quiet = { type: VButtonType.default };
  return [
    ...(text === undefined ? [] : [{ ...quiet, text: st('share_as_text'), onPress: () => tell(text) }]),
    ...(canBePosted
      ? [{ ...quiet, text: st('share_post'), disabled: isBusy, onPress: forUsers(() => send(post)) }]
      : []),
    ...(canSharePictures()
      ? [
          { ...quiet, ...save, disabled: isBusy },
          { text: st('common_share'), loading: isBusy, onPress: () => void send(sharePicture) },
        ]
      : [{ ...save, loading: isBusy }]),
  ];
};
