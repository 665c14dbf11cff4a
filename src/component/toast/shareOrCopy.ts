import { $st } from '@/base/texts/translate';
import { shareText } from '@/platform/otherApps/shareText';
import { showErrorToast, toast } from './toast';

/** Hands a text to the apps of the user's phone. Where that can't be, it is copied, and the user told so. */
export const shareOrCopy = async (text: string | Promise<string>) => {
  try {
    const { isCopied } = await shareText(await text);
    if (isCopied) toast($st('share_copied'));
  } catch (error) {
    showErrorToast(error);
  }
};
