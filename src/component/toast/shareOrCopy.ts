import { $st } from '@/base/texts/translate';
import { shareText } from '@/platform/otherApps/shareText';
import { showErrorToast, toast } from './toast';

/** Opens the share sheet with a text. If sharing isn't available, the text is copied and the user is told. */
export const shareOrCopy = async (text: string | Promise<string>) => {
  try {
    const { isCopied } = await shareText(await text);
    if (isCopied) toast($st('copy_success'));
  } catch (error) {
    showErrorToast(error);
  }
};
